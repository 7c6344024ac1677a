#pragma once

#include <cstdint>

// Where the director's things are meant to go, or come from. Auto is the warehouse at home and the bag elsewhere.
enum class ePackType : int32_t { Auto = 0, Warehouse = 1, Bag = 2, BagAndWarehouse = 3 };
