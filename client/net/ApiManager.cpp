#include "client/net/ApiManager.h"

#include "client/net/Endpoints.h"
#include "client/net/ErrorManager.h"
#include "client/net/Errors.h"
#include "client/net/LoginRecord.h"
