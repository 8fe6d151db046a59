import { createAccess } from "../access";
import type { Platform } from "../app";
import { adherenceOf } from "../assignments";
import { workoutsOf } from "../workouts";
import { measurementsOf } from "./measurements";

/** A client's progress, for the client and for the staff who look after them. */
export function registerClients({ api, store }: Platform): void {
  const { readingOf } = createAccess({ store });

  api.get("/clients/:id/progress", (c) => {
    const [seen, clientId] = readingOf(c, c.req.param("id"));
    const measurements = measurementsOf(seen, clientId);
    const workoutLogs = workoutsOf(seen, clientId);
    const weights = measurements.flatMap(({ weight }) => Number(weight) || []);
    const bodyFats = measurements.flatMap(({ bodyFat }) => Number(bodyFat) || []);
    const [latestWeight = null] = weights;
    const [latestBodyFat = null] = bodyFats;
    const summary = {
      latestWeight,
      latestBodyFat,
      weightChange:
        weights.length > 1 ? Math.round((Number(latestWeight) - Number(weights.at(-1))) * 10) / 10 : null,
      workoutCount: workoutLogs.filter(({ isCompleted }) => isCompleted).length,
      ...adherenceOf(seen, clientId),
    };
    return c.json({ summary, measurements, workoutLogs });
  });
}
