import * as days from "./days";
import * as programs from "./programs";
import * as routineRows from "./routine-rows";

/** Everything that the device does in the server's place. */
export const deviceRepository = { ...days, ...programs, ...routineRows };
