import { randomUUID } from "node:crypto";
import { z } from "zod";
import { historyRowsOf } from "@/domain/training/exercise-statistics";
import { expandEquipmentValues } from "@/domain/training/exercise-taxonomy";
import { exercisesDoneIn } from "@/domain/training/session-muscles";
import { superadminOf } from "../access";
import { bodyOf, found, type Platform, queryOf, signedIn, wrapped } from "../app";
import { searched } from "../search";
import { count, listOf, localizedText, text } from "../shapes";
import { exerciseSummary, exercisesOf, favoriteExercisesOf } from "../training";
import { workoutsOf } from "../workouts";

const filters = {
  q: z.string().optional(),
  bodyPart: listOf(text).optional(),
  equipment: listOf(text).optional(),
  fields: z.string().optional(),
};

const line = z.string().nullable().optional();
const exerciseSchema = z.strictObject({
  name: localizedText,
  category: line,
  bodyPart: line,
  equipment: line,
  difficulty: line,
});

export function registerExercises({ api, store }: Platform): void {
  const exercises = exercisesOf(store);
  const favorites = favoriteExercisesOf(store);

  const matching = ({ q, bodyPart, equipment, fields }: z.output<z.ZodObject<typeof filters>>) => {
    const wanted = equipment && expandEquipmentValues(equipment);
    const list = searched(exercises.all(), q)
      .filter((exercise) => !bodyPart || bodyPart.includes(exercise.bodyPart ?? ""))
      .filter((exercise) => !wanted || wanted.includes(exercise.equipment ?? ""));
    return fields === "summary" ? list.map(exerciseSummary) : list;
  };

  api.get("/exercises", (c) => {
    signedIn(c);
    const query = queryOf(
      c,
      z.object({ ...filters, id: listOf(text).optional(), limit: count.optional(), page: count.optional() }),
    );
    const { id: ids, limit = 200, page = 1 } = query;
    const list = ids ? ids.flatMap((id) => exercises.get(id) ?? []) : matching(query);
    return c.json({ ...wrapped(list.slice((page - 1) * limit, page * limit)), total: list.length });
  });

  api.get("/exercises/search", (c) => {
    signedIn(c);
    const paging = { limit: count.optional(), offset: count.optional(), includeTotal: z.string().optional() };
    const {
      limit = 40,
      offset = 0,
      includeTotal,
      ...query
    } = queryOf(c, z.object({ ...filters, ...paging }));
    const list = matching(query);
    return c.json({
      ...wrapped(list.slice(offset, offset + limit)),
      ...(includeTotal !== "false" && { total: list.length }),
    });
  });

  api.get("/exercises/recent", (c) => {
    const { limit = 24 } = queryOf(c, z.object({ limit: count.optional() }));
    const ids = workoutsOf(store, signedIn(c)).flatMap((log) =>
      exercisesDoneIn(log.exercises).map(({ exerciseId }) => exerciseId),
    );
    const recent = [...new Set(ids)].flatMap((id) => exercises.get(id ?? "") ?? []);
    return c.json(recent.slice(0, limit).map(exerciseSummary));
  });

  api.get("/exercises/favorites", (c) => {
    const me = signedIn(c);
    const own = favorites.filter(({ userId }) => userId === me);
    const entries = own.map(({ exerciseId }) => ({
      exerciseId,
      exercise: exerciseSummary(exercises.get(exerciseId)),
    }));
    return c.json(wrapped(entries));
  });

  api.post("/exercises/favorites", async (c) => {
    const userId = signedIn(c);
    const { exerciseId } = await bodyOf(c, z.object({ exerciseId: text }));
    found(exercises.get(exerciseId), "Exercise");
    favorites.put({ id: `${userId}:${exerciseId}`, userId, exerciseId });
    return c.json(wrapped({ exerciseId }), 201);
  });

  api.delete("/exercises/favorites", (c) => {
    const userId = signedIn(c);
    const { exerciseId } = queryOf(c, z.object({ exerciseId: text }));
    favorites.remove(`${userId}:${exerciseId}`);
    return c.json(wrapped({ exerciseId }));
  });

  api.get("/exercises/:id", (c) => {
    signedIn(c);
    return c.json(wrapped(found(exercises.getWithDeleted(c.req.param("id")), "Exercise")));
  });

  api.get("/exercises/:id/history", (c) => {
    return c.json(historyRowsOf(workoutsOf(store, signedIn(c)), c.req.param("id")));
  });

  api.post("/exercises", async (c) => {
    superadminOf(store, c);
    const exercise = exercises.put({ ...(await bodyOf(c, exerciseSchema)), id: randomUUID() });
    return c.json(wrapped(exercise), 201);
  });

  api.put("/exercises/:id", async (c) => {
    superadminOf(store, c);
    const { id } = found(exercises.get(c.req.param("id")), "Exercise");
    return c.json(wrapped(exercises.update(id, await bodyOf(c, exerciseSchema.partial()))));
  });

  api.delete("/exercises/:id", (c) => {
    superadminOf(store, c);
    const { id } = found(exercises.get(c.req.param("id")), "Exercise");
    exercises.remove(id);
    favorites.removeWhere(({ exerciseId }) => exerciseId === id);
    return c.json(wrapped({ id }));
  });
}
