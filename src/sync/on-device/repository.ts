import * as days from "./days";
import * as measurements from "./measurements";
import * as programs from "./programs";
import * as routineRows from "./routine-rows";
import * as workoutLogs from "./workout-logs";

/** Everything that the device does in the server's place. */
export const deviceRepository = { ...days, ...measurements, ...workoutLogs, ...programs, ...routineRows };
