/*
 * Carries out the Device interface with OpenGL ES 3 in an SDL window. Handles are the names OpenGL
 * gives to textures and programs, and a map remembers for each texture what later calls need. To
 * draw, the caller fills vertices, indices and records, binds a target, sets program, textures,
 * blending and stencil, and calls Draw; Present then copies a target to the window. These settings
 * are state of the context and last until another call changes them, so several methods first undo
 * what an earlier one may have left.
 */
#include "engine/core/Log.h"
#include "engine/draw/Device.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <stdexcept>
#include <string_view>
#include <unordered_map>

namespace engine {

namespace {

/// Records lie four texels each in the rows of a texture.
constexpr int RecordsPerRow = 256;
// Four texels of four 32-bit numbers make 64 bytes, which has to be the size of a Record, as
// records are uploaded byte for byte. A row is 1024 texels wide.
constexpr int TexelsPerRecord = 4;
/// GL_COMPRESSED_RGB_S3TC_DXT1_EXT: the header that names it doesn't go with that of version 3.
constexpr GLenum Dxt1Blocks = 0x83F0;

[[noreturn]] void FailWithSdl(const char* what)
{
    throw std::runtime_error(std::string(what) + ": " + SDL_GetError());
}

/// The window with its OpenGL context.
class Window
{
public:
    explicit Window(const WindowSettings& settings) : isHeadless(settings.isHeadless)
    {
        // SDL reads the driver's name and the hint when it starts video, so both have to be set
        // before.
        if (isHeadless) {
            SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
            // Nobody asks a hidden window whether it should close: Ctrl+C must end the program by itself.
            SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
        }
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
            FailWithSdl("there is no display");
        // Attributes count only for windows and contexts made after them. No depth buffer is asked
        // for, as the depth test stays off.
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
        const Uint32 flags =
            SDL_WINDOW_OPENGL |
            (isHeadless ? SDL_WINDOW_HIDDEN : SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        window = SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                  settings.width, settings.height, flags);
        context = window ? SDL_GL_CreateContext(window) : nullptr;
        if (!context) {
            // Keeps the reason before Close, whose calls may replace SDL's message. Close is
            // called by hand because no destructor runs after a constructor has thrown.
            const std::string reason = SDL_GetError();
            Close();
            throw std::runtime_error("there is no OpenGL ES 3: " + reason);
        }
    }
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;
    ~Window() { Close(); }

    // Counted in pixels, while Resize takes window units. On a dense screen 800 units may be 1600
    // pixels.
    Vec2 Size() const
    {
        int width = 0;
        int height = 0;
        SDL_GL_GetDrawableSize(window, &width, &height);
        return {static_cast<float>(width), static_cast<float>(height)};
    }
    void Resize(int width, int height) { SDL_SetWindowSize(window, width, height); }
    void Show()
    {
        if (!isHeadless)
            SDL_GL_SwapWindow(window);
    }

private:
    // Takes things down in the reverse order of their making. Either pointer may be null after a
    // failed start.
    void Close()
    {
        if (context)
            SDL_GL_DeleteContext(context);
        if (window)
            SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    bool isHeadless;
};

// Gives 0 and fills error if the source doesn't compile; a log of more than 2047 characters is
// cut. On success error stays as it was.
GLuint Compile(GLenum kind, const std::string& source, std::string& error)
{
    const GLuint shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint isGood = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isGood);
    if (isGood)
        return shader;
    char log[2048] = "";
    glGetShaderInfoLog(shader, sizeof log, nullptr, log);
    error = log;
    glDeleteShader(shader);
    return 0;
}

// The table follows the order of Stencil::Compare and must change with it. SetStencil deals with
// Off before it gets here.
GLenum ToGl(Stencil::Compare compare)
{
    constexpr std::array<GLenum, 9> values{GL_ALWAYS,  GL_NEVER,    GL_LESS,   GL_EQUAL, GL_LEQUAL,
                                           GL_GREATER, GL_NOTEQUAL, GL_GEQUAL, GL_ALWAYS};
    return values[static_cast<std::size_t>(compare)];
}

GLenum ToGl(Stencil::Operation operation)
{
    constexpr std::array<GLenum, 8> values{GL_KEEP, GL_ZERO,   GL_REPLACE,   GL_INCR,
                                           GL_DECR, GL_INVERT, GL_INCR_WRAP, GL_DECR_WRAP};
    return values[static_cast<std::size_t>(operation)];
}

// Compares whole names, one by one, so that a longer name with the same beginning doesn't match.
// Needs a current context.
bool HasExtension(std::string_view name)
{
    GLint count = 0;
    glGetIntegerv(GL_NUM_EXTENSIONS, &count);
    for (GLuint i = 0; i < static_cast<GLuint>(count); ++i) {
        if (name == reinterpret_cast<const char*>(glGetStringi(GL_EXTENSIONS, i)))
            return true;
    }
    return false;
}

/// Makes the layers of an array readable, for as long as it lives.
class LayerReader
{
public:
    // The framebuffer stays bound for reading while the object lives, so texture copies take their
    // pixels from what Read attached last. Deleting it sets the binding back to 0; ReadPixels,
    // CopyTarget and Present each bind their own.
    LayerReader()
    {
        glGenFramebuffers(1, &framebuffer);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer);
    }
    LayerReader(const LayerReader&) = delete;
    LayerReader& operator=(const LayerReader&) = delete;
    ~LayerReader() { glDeleteFramebuffers(1, &framebuffer); }
    void Read(GLuint texture, int level, int layer) const
    {
        glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, texture, level, layer);
    }

private:
    GLuint framebuffer = 0;
};

// Owns the window and, through its context, the objects made in it; they go when the context does.
// Calls must come from the thread on which that context is current.
class GlDevice final : public Device
{
public:
    explicit GlDevice(const WindowSettings& settings) : window(settings)
    {
        glGenVertexArrays(1, &vertexArray);
        glBindVertexArray(vertexArray);
        glGenBuffers(1, &vertexBuffer);
        glGenBuffers(1, &indexBuffer);
        // The vertex array remembers the index buffer, and DescribeVertex ties the attributes to
        // the vertex buffer bound at that moment. All three stay bound from here on, which
        // SetGeometry and Draw rely on.
        glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
        DescribeVertex();
        glGenTextures(static_cast<GLsizei>(recordTextures.size()), recordTextures.data());
        glDisable(GL_DEPTH_TEST);
        glDisable(GL_DITHER);
        // Colours are premultiplied, so the source is added whole: 100 at alpha 128 over 200 gives
        // 100 + 200 * 127 / 255, about 200.
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        // Pages of single bytes have rows of any length. With the default of 4, a part 5 wide
        // would be read as if its rows were 8 bytes apart.
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    }

    // Textures.

    Handle MakeTexture(const TextureShape& shape) override
    {
        GLuint texture = 0;
        glGenTextures(1, &texture);
        const GLenum kind = shape.layers ? GL_TEXTURE_2D_ARRAY : GL_TEXTURE_2D;
        glActiveTexture(GL_TEXTURE0 + EditingUnit);
        glBindTexture(kind, texture);
        const GLenum format = shape.isSingle ? GL_R8 : GL_RGBA8;
        // Size and number of levels are fixed from here on. The pixels are undefined until they
        // are uploaded or, for a target, cleared.
        if (shape.layers)
            glTexStorage3D(kind, shape.levels, format, shape.width, shape.height, shape.layers);
        else
            glTexStorage2D(kind, shape.levels, format, shape.width, shape.height);
        SetSampling(kind, shape);
        Entry& entry = textures[texture];
        entry.kind = kind;
        entry.format = shape.isSingle ? GL_RED : GL_RGBA;
        if (shape.isTarget)
            MakeFramebuffer(entry, texture, shape);
        return texture;
    }

    Handle MakeCompressed(const TextureShape& shape, std::span<const std::uint8_t> blocks) override
    {
        // The 0 tells TextureStore::Make to use the uncompressed levels instead.
        if (!knowsBlocks)
            return 0;
        GLuint texture = 0;
        glGenTextures(1, &texture);
        textures[texture].kind = GL_TEXTURE_2D;
        BindForEditing(texture);
        // Each level takes its blocks from the front of what is left. Sides halve but stay at
        // least 1: 8 x 2 is followed by 4 x 1, 2 x 1 and 1 x 1.
        for (int level = 0; level < shape.levels; ++level) {
            const int width = std::max(shape.width >> level, 1);
            const int height = std::max(shape.height >> level, 1);
            const std::size_t size = BlocksSize(width, height);
            glCompressedTexImage2D(GL_TEXTURE_2D, level, Dxt1Blocks, width, height, 0,
                                   static_cast<GLsizei>(size), blocks.data());
            blocks = blocks.subspan(size);
        }
        // Storage made level by level has no fixed count. Without this limit, a chain that ends
        // before 1 x 1 would be incomplete and couldn't be sampled.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, shape.levels - 1);
        SetSampling(GL_TEXTURE_2D, shape);
        return texture;
    }

    void DeleteTexture(Handle texture) override
    {
        const auto found = textures.find(texture);
        // Handles that aren't in the map, 0 among them, are ignored. Further down OpenGL itself
        // skips the 0 of a texture without framebuffer or stencil.
        if (found == textures.end())
            return;
        glDeleteFramebuffers(1, &found->second.framebuffer);
        glDeleteRenderbuffers(1, &found->second.stencil);
        glDeleteTextures(1, &texture);
        textures.erase(found);
    }

    void Upload(Handle texture, int level, int layer, int x, int y, int width, int height,
                const std::uint8_t* pixels) override
    {
        // An unknown handle throws here, through at. For an array only the one layer is changed.
        const GLenum kind = BindForEditing(texture);
        const GLenum format = textures.at(texture).format;
        if (kind == GL_TEXTURE_2D_ARRAY)
            glTexSubImage3D(kind, level, x, y, layer, width, height, 1, format, GL_UNSIGNED_BYTE, pixels);
        else
            glTexSubImage2D(kind, level, x, y, width, height, format, GL_UNSIGNED_BYTE, pixels);
    }

    // The other levels are computed from level 0, which has to be uploaded before.
    void MakeSmallerLevels(Handle texture) override { glGenerateMipmap(BindForEditing(texture)); }

    void CopyLayers(Handle from, Handle to, const TextureShape& shape) override
    {
        const LayerReader reader;
        BindForEditing(to);
        // Sides are shifted without a lower limit, so they must be long enough for the number of
        // levels: 1024 with 4 levels gives 1024, 512, 256 and 128.
        for (int layer = 0; layer < shape.layers; ++layer) {
            for (int level = 0; level < shape.levels; ++level) {
                reader.Read(from, level, layer);
                glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, 0, 0, layer, 0, 0, shape.width >> level,
                                    shape.height >> level);
            }
        }
    }

    // Copies level 0 alone, from (x, y) in the layer to the corner of a texture that must not be
    // an array.
    void CopyPart(Handle from, int layer, int x, int y, Handle to, int width, int height) override
    {
        const LayerReader reader;
        reader.Read(from, 0, layer);
        BindForEditing(to);
        glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, x, y, width, height);
    }

    std::vector<std::uint8_t> ReadPixels(Handle target, int width, int height) override
    {
        std::vector<std::uint8_t> pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height) *
                                         4);
        // Only targets have a framebuffer of their own. Rows arrive bottom first and colours
        // premultiplied; DeviceTexture::Read turns both back. The call waits until earlier drawing
        // is done.
        glBindFramebuffer(GL_READ_FRAMEBUFFER, textures.at(target).framebuffer);
        glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
        return pixels;
    }

    // Programs.

    Handle MakeProgram(const std::string& vertexSource, const std::string& fragmentSource,
                       std::string& error) override
    {
        const GLuint vertex = Compile(GL_VERTEX_SHADER, vertexSource, error);
        // Stops at the first shader that fails, so that error keeps its message.
        const GLuint fragment = vertex ? Compile(GL_FRAGMENT_SHADER, fragmentSource, error) : 0;
        GLuint program = 0;
        if (fragment) {
            program = glCreateProgram();
            glAttachShader(program, vertex);
            glAttachShader(program, fragment);
            glLinkProgram(program);
            GLint isGood = 0;
            glGetProgramiv(program, GL_LINK_STATUS, &isGood);
            if (!isGood) {
                char log[2048] = "";
                glGetProgramInfoLog(program, sizeof log, nullptr, log);
                error = log;
                glDeleteProgram(program);
                program = 0;
            }
        }
        // Attached shaders live on until the program is deleted, and 0 is ignored, so this suits
        // success and failure alike.
        glDeleteShader(vertex);
        glDeleteShader(fragment);
        return program;
    }
    void DeleteProgram(Handle program) override { glDeleteProgram(program); }
    int FindUniform(Handle program, const char* name) override { return glGetUniformLocation(program, name); }
    void SetTextureUnit(Handle program, int location, int unit) override
    {
        // A uniform is set on the program in use, so this one stays in use afterwards.
        glUseProgram(program);
        glUniform1i(location, unit);
    }

    // What is drawn.

    void SetGeometry(std::span<const DeviceVertex> vertices, std::span<const std::uint32_t> indices) override
    {
        // Replacing the buffers as a whole lets the driver take new memory while earlier draws
        // still read the old. Draw counts its indices from the latest call.
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size_bytes()), vertices.data(),
                     GL_STREAM_DRAW);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size_bytes()), indices.data(),
                     GL_STREAM_DRAW);
    }

    void SetRecords(std::span<const Record> records) override
    {
        // The hardware may still read what the frames before have set: each call takes the next texture.
        recordsAt = (recordsAt + 1) % recordTextures.size();
        glActiveTexture(GL_TEXTURE0 + RecordUnit);
        glBindTexture(GL_TEXTURE_2D, recordTextures[recordsAt]);
        // Rounds up: 300 records need (300 + 255) / 256 = 2 rows, and none need 0.
        const int rows = static_cast<int>((records.size() + RecordsPerRow - 1) / RecordsPerRow);
        if (rows > recordRows[recordsAt]) {
            // Each of the textures grows by itself and never shrinks; 8 rows hold 2048 records.
            // Numbers of this format can't be filtered, so both filters must be GL_NEAREST for the
            // shader to read them.
            recordRows[recordsAt] = std::max(rows, 8);
            glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA32UI, RecordsPerRow * TexelsPerRecord,
                         recordRows[recordsAt], 0, GL_RGBA_INTEGER, GL_UNSIGNED_INT, nullptr);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
        }
        UploadRecords(records, rows);
    }

    // Switches off the limit that DrawOnly may have set for an earlier target, so DrawOnly has to
    // come after this.
    void BeginTarget(Handle target, int width, int height) override
    {
        glBindFramebuffer(GL_FRAMEBUFFER, textures.at(target).framebuffer);
        glViewport(0, 0, width, height);
        glDisable(GL_SCISSOR_TEST);
    }

    // Counts in the target's pixels from the lower left corner, with fractions cut off. The limit
    // holds for Clear too.
    void DrawOnly(const Rect& part) override
    {
        glEnable(GL_SCISSOR_TEST);
        glScissor(static_cast<GLint>(part.x), static_cast<GLint>(part.y), static_cast<GLsizei>(part.width),
                  static_cast<GLsizei>(part.height));
    }

    void Clear(const Color* color) override
    {
        // Clearing obeys the write masks, which SetBlend and SetStencil may have narrowed, so they
        // are opened first.
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
        glStencilMask(255);
        // The colour is premultiplied like the pixels: (1, 0.5, 0) at alpha 0.5 becomes (0.5,
        // 0.25, 0). Without a colour only the stencil is cleared.
        if (color)
            glClearColor(color->r * color->a, color->g * color->a, color->b * color->a, color->a);
        glClear(GL_STENCIL_BUFFER_BIT | (color ? GL_COLOR_BUFFER_BIT : 0U));
    }

    void UseProgram(Handle program) override { glUseProgram(program); }

    void SetUniform(int location, int components, const float* values) override
    {
        switch (components) {
        case 1:
            glUniform1fv(location, 1, values);
            break;
        case 2:
            glUniform2fv(location, 1, values);
            break;
        case 3:
            glUniform3fv(location, 1, values);
            break;
        default:
            glUniform4fv(location, 1, values);
            break;
        }
    }

    // The flag must match how the texture was made, as a name can't be bound as the other kind.
    void UseTexture(int unit, Handle texture, bool isArray) override
    {
        glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
        glBindTexture(isArray ? GL_TEXTURE_2D_ARRAY : GL_TEXTURE_2D, texture);
    }

    void SetStencil(const Stencil& stencil) override
    {
        // With the test off the stencil isn't written either, so the masks and operations can stay
        // as they are.
        if (stencil.compare == Stencil::Compare::Off) {
            glDisable(GL_STENCIL_TEST);
            return;
        }
        glEnable(GL_STENCIL_TEST);
        glStencilFunc(ToGl(stencil.compare), stencil.reference, stencil.readMask);
        // Only pixels that pass the test change the stencil. As there is no depth test, the middle
        // case doesn't occur.
        glStencilOp(GL_KEEP, GL_KEEP, ToGl(stencil.operation));
        glStencilMask(stencil.writeMask);
    }

    // Without colour a draw still changes the stencil, which suits shapes that only mask others.
    void SetBlend(bool blends, bool writesColor) override
    {
        if (blends)
            glEnable(GL_BLEND);
        else
            glDisable(GL_BLEND);
        const GLboolean writes = writesColor ? GL_TRUE : GL_FALSE;
        glColorMask(writes, writes, writes, writes);
    }

    void Draw(std::uint32_t firstIndex, std::uint32_t indexCount) override
    {
        // OpenGL wants the offset in bytes: firstIndex 6 starts at 24.
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(indexCount), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(std::uintptr_t{firstIndex} * sizeof(std::uint32_t)));
    }

    void CopyTarget(Handle from, Handle to, const Rect& part) override
    {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, textures.at(from).framebuffer);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, textures.at(to).framebuffer);
        // A scissor left by DrawOnly would cut the copy. Afterwards the destination stays bound
        // for drawing, so BeginTarget is needed before the next draw.
        glDisable(GL_SCISSOR_TEST);
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
        const auto left = static_cast<GLint>(part.x);
        const auto bottom = static_cast<GLint>(part.y);
        const auto right = static_cast<GLint>(part.Right());
        const auto top = static_cast<GLint>(part.Top());
        glBlitFramebuffer(left, bottom, right, top, left, bottom, right, top, GL_COLOR_BUFFER_BIT,
                          GL_NEAREST);
    }

    // The window.

    void Present(Handle target, int width, int height) override
    {
        const Vec2 size = window.Size();
        glBindFramebuffer(GL_READ_FRAMEBUFFER, textures.at(target).framebuffer);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
        glDisable(GL_SCISSOR_TEST);
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
        // Stretches the target to the window if their sizes differ. Framebuffer 0 is the window,
        // and it stays bound for drawing until the next BeginTarget.
        glBlitFramebuffer(0, 0, width, height, 0, 0, static_cast<GLint>(size.x), static_cast<GLint>(size.y),
                          GL_COLOR_BUFFER_BIT, GL_NEAREST);
        window.Show();
    }
    void SetVerticalSync(bool on) override { SDL_GL_SetSwapInterval(on ? 1 : 0); }
    Vec2 WindowSize() const override { return window.Size(); }
    void ResizeWindow(int width, int height) override { window.Resize(width, height); }

private:
    // What OpenGL needs to be told again at each use of a texture. Framebuffer and stencil stay 0
    // unless it is a target.
    struct Entry
    {
        GLenum kind = GL_TEXTURE_2D;
        GLenum format = GL_RGBA;
        GLuint framebuffer = 0;
        GLuint stencil = 0;
    };

    // The locations 0 to 4 have to match the inputs of the vertex shaders, and the types the
    // fields of DeviceVertex.
    static void DescribeVertex()
    {
        const auto offset = [](std::size_t bytes) { return reinterpret_cast<const void*>(bytes); };
        constexpr GLsizei stride = sizeof(DeviceVertex);
        glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, stride, offset(offsetof(DeviceVertex, x)));
        glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, stride, offset(offsetof(DeviceVertex, u)));
        // Normalised: 32767 reaches the shader as 1. In the same way a colour byte of 255 becomes
        // 1.
        glVertexAttribPointer(2, 2, GL_SHORT, GL_TRUE, stride, offset(offsetof(DeviceVertex, s)));
        glVertexAttribPointer(3, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride, offset(offsetof(DeviceVertex, color)));
        glVertexAttribIPointer(4, 4, GL_UNSIGNED_SHORT, stride, offset(offsetof(DeviceVertex, paint)));
        for (GLuint i = 0; i < 5; ++i)
            glEnableVertexAttribArray(i);
    }

    void MakeFramebuffer(Entry& entry, GLuint texture, const TextureShape& shape)
    {
        glGenFramebuffers(1, &entry.framebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, entry.framebuffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
        if (shape.hasStencil) {
            glGenRenderbuffers(1, &entry.stencil);
            glBindRenderbuffer(GL_RENDERBUFFER, entry.stencil);
            glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, shape.width, shape.height);
            glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER,
                                      entry.stencil);
        }
        // A refusal is only logged; the texture and its handle remain.
        if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
            LogError("the graphics driver refuses a target of " + std::to_string(shape.width) + " x " +
                     std::to_string(shape.height));
        // New storage has undefined pixels, and a scissor would leave some of them uncleared. The
        // new target stays bound, so BeginTarget must follow before drawing goes on elsewhere.
        glDisable(GL_SCISSOR_TEST);
        Clear(&transparent);
    }

    static void SetSampling(GLenum kind, const TextureShape& shape)
    {
        // A filter that mixes levels is chosen only where there are several. With GL_NEAREST only
        // level 0 is ever read.
        const GLint shrink = !shape.isSmooth     ? GL_NEAREST
                             : shape.levels == 1 ? GL_LINEAR
                                                 : GL_LINEAR_MIPMAP_LINEAR;
        glTexParameteri(kind, GL_TEXTURE_MIN_FILTER, shrink);
        glTexParameteri(kind, GL_TEXTURE_MAG_FILTER, shape.isSmooth ? GL_LINEAR : GL_NEAREST);
        glTexParameteri(kind, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(kind, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    }

    // Leaves EditingUnit active, which is why UseTexture and SetRecords choose their unit
    // themselves.
    GLenum BindForEditing(Handle texture)
    {
        const GLenum kind = textures.at(texture).kind;
        glActiveTexture(GL_TEXTURE0 + EditingUnit);
        glBindTexture(kind, texture);
        return kind;
    }

    static void UploadRecords(std::span<const Record> records, int rows)
    {
        // One call can only fill a rectangle, so the full rows go first and the rest follows: 600
        // records make 2 full rows and 88 records, or 352 texels, in the third. With 512 there is
        // no rest and the second call is left out.
        const int fullRows = static_cast<int>(records.size()) / RecordsPerRow;
        if (fullRows > 0)
            glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, RecordsPerRow * TexelsPerRecord, fullRows,
                            GL_RGBA_INTEGER, GL_UNSIGNED_INT, records.data());
        if (fullRows < rows) {
            const auto rest = records.subspan(static_cast<std::size_t>(fullRows) * RecordsPerRow);
            glTexSubImage2D(GL_TEXTURE_2D, 0, 0, fullRows,
                            static_cast<GLsizei>(rest.size()) * TexelsPerRecord, 1, GL_RGBA_INTEGER,
                            GL_UNSIGNED_INT, rest.data());
        }
    }

    static constexpr Color transparent{0, 0, 0, 0};

    // Must stay the first member: the context has to exist when knowsBlocks asks for extensions,
    // and it is destroyed last.
    Window window;
    GLuint vertexArray = 0;
    GLuint vertexBuffer = 0;
    GLuint indexBuffer = 0;
    const bool knowsBlocks =
        HasExtension("GL_EXT_texture_compression_s3tc") || HasExtension("GL_EXT_texture_compression_dxt1");
    std::unordered_map<GLuint, Entry> textures;
    // Used in turn by SetRecords, with the rows each one has room for beside it; 0 rows mean no
    // storage yet.
    std::array<GLuint, 3> recordTextures{};
    std::array<int, 3> recordRows{};
    std::size_t recordsAt = 0;
};

} // namespace

// Throws if there is no display or no OpenGL ES 3. The new context is current on the calling
// thread.
std::unique_ptr<Device> MakeGlDevice(const WindowSettings& settings)
{
    return std::make_unique<GlDevice>(settings);
}

} // namespace engine
