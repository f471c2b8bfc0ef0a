// One file for developers, which may be missing: it is asked for once. Whoever destroys this or loads
// another file hears no more of the first.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/GeoS.h"

class DevFile {
public:
    // Gets the bytes, or null when there is no such file in the data folder.
    void Load(GeoS& geo, const std::string& name, std::function<void(const Bytes*)> onLoad) {
        life = std::make_shared<char>();
        geo.platform.transport.Fetch(
            {geo.sDataDir + name},
            [onLoad = std::move(onLoad), life = std::weak_ptr<const void>(life)](const FetchReply& reply) {
                if (!life.expired()) onLoad(reply.ok ? reply.bytes.get() : nullptr);
            });
    }

private:
    std::shared_ptr<const void> life;
};
