#pragma once

#include "client/net/Endpoints.h"

namespace k7n {

/// Makes calls of one kind from the members of their request: `Inject<TransferSetFactory> transferSet;`
template <class Signature>
class ApiMaker;
template <class TApi, class... A>
class ApiMaker<TApi(A...)> : public engine::Object
{
public:
    Own<TApi> operator()(A... members) const
    {
        return engine::New<TApi>(typename TApi::Request{std::move(members)...});
    }
};

using CheatCharacterCardFactory =
    ApiMaker<CheatCharacterCardAPI(engine::List<CharacterCardId>, std::uint32_t, bool)>;
using CheatCharacterCardStatusFactory =
    ApiMaker<CheatCharacterCardStatusAPI(CheatCharacterCardStatusInParam)>;
using TransferSetFactory = ApiMaker<TransferSetAPI(std::string)>;

/// For the scopes of the screens that use them.
namespace ApiFactory {

inline void CheatCharacterCard(Container& builder)
{
    builder.Register<CheatCharacterCardFactory>(engine::Lifetime::Single);
}
inline void CheatCharacterCardStatus(Container& builder)
{
    builder.Register<CheatCharacterCardStatusFactory>(engine::Lifetime::Single);
}
inline void TransferSet(Container& builder)
{
    builder.Register<TransferSetFactory>(engine::Lifetime::Single);
}

} // namespace ApiFactory

} // namespace k7n
