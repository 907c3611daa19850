#include "names/Xuanyaoxinxi.h"
#include "engine/draw/Window.h"
#include "game/GameLogic/NotificationNode/FloatingLines.h"
#include "game/UILayer/LayerFactory.h"

namespace UI {

namespace {

// What players show off with. It stays longer than a notice.
class ShowParadeMessage : public FloatingLines {
public:
    ShowParadeMessage()
        : FloatingLines(Xuanyaoxinxi::Strip)
    {
    }

private:
    Way way() const override
    {
        const float middle = engine::window().designSize().width / 2;
        return { { middle, middle }, 2 };
    }
};

} // namespace

REGISTER_LAYER("Xuanyaoxinxi", ShowParadeMessage)

} // namespace UI
