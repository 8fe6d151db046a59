import { randomUUID } from "node:crypto";
import { z } from "zod";
import type { Program } from "@/domain/training/records";
import { createAccess } from "../access";
import { bodyOf, type Platform, queryOf, refuse, signedIn, wrapped } from "../app";
import { notify } from "../notify";
import { peopleOf } from "../people";
import { count, type FieldsOf, localizedText, text } from "../shapes";
import { createTraining, newRoutine, newRow, routineSchema, rowSchema } from "../training";

const programSchema = z.object({
  title: localizedText,
  description: z.string().nullable().optional(),
  coverImage: z.string().nullable().optional(),
  visibility: z.enum(["private", "public"]).optional(),
  status: z.enum(["draft", "pending_review", "published", "rejected"]).optional(),
} satisfies FieldsOf<Program, "createdBy" | "canEdit" | "routines" | "_count">);

const listSchema = z.object({
  limit: count.optional(),
  take: count.optional(),
  skip: count.optional(),
  mine: z.string().optional(),
  unassigned: z.string().optional(),
  review: z.string().optional(),
});

export function registerPrograms({ api, store, accounts }: Platform): void {
  const training = createTraining({ store, accounts });
  const { programs, routines, daysOf, showProgram, showRoutine } = training;
  const people = peopleOf(store);
  const { looksAfter } = createAccess({ store });

  api.get("/programs", (c) => {
    const me = signedIn(c);
    const { limit, take, skip = 0, mine, unassigned, review } = queryOf(c, listSchema);
    const list = programs
      .filter((program) => training.canReadProgram(me, program))
      .filter((program) => mine !== "true" || program.createdById === me)
      .filter(
        (program) => unassigned !== "true" || daysOf(program.id).every(({ assignedToId }) => !assignedToId),
      )
      .filter(({ visibility, status }) => !review || (visibility === "public" && status === "pending_review"))
      .sort((a, b) => b.createdAt.localeCompare(a.createdAt))
      .slice(skip, skip + (limit || take || 100));
    return c.json(wrapped(list.map((program) => showProgram(me, program))));
  });

  api.post("/programs", async (c) => {
    const me = signedIn(c);
    const body = await bodyOf(c, programSchema);
    const time = new Date().toISOString();
    const status = body.visibility === "public" ? "pending_review" : "draft";
    const program = programs.put({
      visibility: "private",
      ...body,
      status,
      id: randomUUID(),
      createdById: me,
      createdAt: time,
      updatedAt: time,
    });
    return c.json(wrapped(showProgram(me, program)), 201);
  });

  api.get("/programs/:id", (c) => {
    const me = signedIn(c);
    const program = training.programToRead(me, c.req.param("id"));
    return c.json(wrapped({ ...showProgram(me, program), routines: daysOf(program.id).map(showRoutine) }));
  });

  api.patch("/programs/:id", async (c) => {
    const me = signedIn(c);
    const { id } = training.programToEdit(me, c.req.param("id"));
    const { status, ...body } = await bodyOf(c, programSchema.partial());
    if (status && people.get(me)?.role !== "superadmin")
      refuse(403, "Only a reviewer decides about a program", "FORBIDDEN");
    const review = status ?? (body.visibility && (body.visibility === "public" ? "pending_review" : "draft"));
    programs.update(id, { ...body, ...(review && { status: review }), updatedAt: new Date().toISOString() });
    return c.json(wrapped(showProgram(me, training.programToRead(me, id))));
  });

  // Its days stay, as workouts of their own.
  api.delete("/programs/:id", (c) => {
    const me = signedIn(c);
    const program = training.programToEdit(me, c.req.param("id"));
    training.refuseIfClientsOwn(me, program.createdById);
    const orphanedRoutineIds = daysOf(program.id).map(({ id }) => id);
    for (const id of orphanedRoutineIds) training.saveRoutine(id, { programId: null, orderInProgram: null });
    programs.remove(program.id);
    return c.json(wrapped({ id: program.id, orphanedRoutineIds }));
  });

  api.post("/programs/:id/routines", async (c) => {
    const me = signedIn(c);
    const { id } = training.programToEdit(me, c.req.param("id"));
    const { exercises, ...body } = await bodyOf(
      c,
      routineSchema.extend({ exercises: z.array(rowSchema).optional() }),
    );
    const assignedToId = body.assignedToId ?? daysOf(id)[0]?.assignedToId ?? null;
    const place = { programId: id, orderInProgram: training.nextPlace(id), assignedToId };
    const routine = newRoutine({
      ...body,
      ...place,
      createdById: me,
      exercises: (exercises ?? []).map(newRow),
    });
    return c.json(showRoutine(routines.put(routine)), 201);
  });

  api.patch("/programs/:id/routines", async (c) => {
    const { id } = training.programToEdit(signedIn(c), c.req.param("id"));
    const { routineIds } = await bodyOf(c, z.object({ routineIds: z.array(text) }));
    for (const day of daysOf(id)) {
      const place = routineIds.indexOf(day.id);
      if (place >= 0 && place !== day.orderInProgram) training.saveRoutine(day.id, { orderInProgram: place });
    }
    return c.json(wrapped(daysOf(id).map(showRoutine)));
  });

  api.delete("/programs/:id/routines", (c) => {
    const me = signedIn(c);
    training.programToEdit(me, c.req.param("id"));
    const { routineId } = queryOf(c, z.object({ routineId: text }));
    const { id } = training.routineToEdit(me, routineId);
    training.saveRoutine(id, { programId: null, orderInProgram: null });
    return c.json(wrapped({ id, programId: null }));
  });

  // The client gets a copy, so that the coach's own stays as it is.
  api.post("/programs/:id/assign", async (c) => {
    const me = signedIn(c);
    const source = training.programToRead(me, c.req.param("id"));
    const { clientId, title } = await bodyOf(c, z.object({ clientId: text, title: text.optional() }));
    if (!looksAfter(me, clientId)) refuse(403, "This person is not your client", "FORBIDDEN");
    const time = new Date().toISOString();
    const id = randomUUID();
    programs.put({
      ...source,
      title: title ?? source.title,
      visibility: "private",
      status: "draft",
      id,
      createdById: me,
      createdAt: time,
      updatedAt: time,
    });
    for (const day of daysOf(source.id)) {
      training.copyRoutine(day, {
        programId: id,
        orderInProgram: day.orderInProgram,
        assignedToId: clientId,
        createdById: me,
        isTemplate: false,
      });
    }
    notify(store, clientId, {
      type: "program_created",
      title: "New program",
      body: "Your coach has made a program for you.",
    });
    return c.json(wrapped({ programId: id }), 201);
  });
}
