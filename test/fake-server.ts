import { withDayUpdate } from "@/domain/day/day-notes";
import type { DrinkEntry, LifestyleMetrics, Measurement, ProgressPhoto } from "@/domain/day/records";
import type { AdherenceRecord, MealLog, NutritionProfile, SupplementLog } from "@/domain/nutrition/records";
import type { WorkoutLog } from "@/domain/training/records";

// A minimal fake server for tests that make thousands of requests. It stores what people log, without deduplication: a
// record that is sent twice exists twice.

type Kept = { id: string; owner: string };
type Body = Record<string, never>;

export const refusal = (status: number, message = `API POST /x failed (${status})`) =>
  Object.assign(new Error(message), { status });

interface Payload {
  collections: {
    dailyLog?: { mealLogs?: MealLog[]; lifestyleMetrics?: LifestyleMetrics | null }[];
    workoutLog?: WorkoutLog[];
    measurement?: Measurement[];
  };
}

export class FakeServer {
  private nextId = 0;
  private lastMoment = 0;
  meals: (MealLog & Kept)[] = [];
  workouts: (WorkoutLog & Kept)[] = [];
  measurements: (Measurement & Kept)[] = [];
  photos: (ProgressPhoto & Kept & { measurementId: string; picture: string })[] = [];
  supplements: (SupplementLog & Kept)[] = [];
  messages: { id: string; owner: string; senderId: string; content: string; createdAt: string }[] = [];
  ticks: Record<string, AdherenceRecord[]> = {};
  /** What was entered of the day besides the meals. */
  days: Record<string, LifestyleMetrics> = {};
  profiles: Record<string, NutritionProfile> = {};
  /** If true, the server accepts everything, even what it has refused before. */
  takesAll = false;
  /** The water that the health platform has counted for everybody. */
  countedLiters = 0;
  /** Whether photos in a list include the addresses of their pictures. */
  givesPictures = false;
  /** People in device-only mode. */
  readonly onPhones = new Set<string>();

  constructor(readonly day: string) {}

  /** Answers a request of the signed-in person. */
  answer(owner: string, method: string, address: string, body: Body = {}): unknown {
    const { pathname, searchParams } = new URL(address, "http://server");
    const [, resource = "", name] = pathname.split("/");
    const id = name ?? searchParams.get("id") ?? (body.id as string | undefined);
    if (resource === "users") return this.user(owner, method, body);
    if (resource === "messages") return this.thread(owner, method, body);
    if (resource === "nutrition-profile") return this.profileOf(owner, method, body);
    if (resource === "daily-logs") return this.dayOf(owner, method, body);
    if (resource === "integrations") return { data: { waterLiters: this.countedLiters || null } };
    if (resource === "meal-plan-adherence") return this.tick(owner, method, body);
    const table = {
      "nutrition-logs": this.meals,
      "workout-logs": this.workouts,
      measurements: this.measurements,
      photos: this.photos,
      "supplement-logs": this.supplements,
    }[resource] as Kept[] | undefined;
    if (!table) return { data: [] };
    if (method === "GET") return { data: this.of(owner, table).map((one) => this.withPhotos(one)) };
    const at = table.findIndex((one) => one.id === id);
    if (id && at < 0) throw refusal(404, "Not found");
    if (method === "DELETE") return this.remove(table, at);
    if (body.weight === 999 && !this.takesAll) throw refusal(400, "Not this");
    if (id) return { data: Object.assign(table[at] ?? {}, body) };
    return { data: this.add(owner, resource, table, body) };
  }

  photosOf = (owner: string) => this.of(owner, this.photos);

  private of = <Item extends { owner: string }>(owner: string, list: readonly Item[]): Item[] =>
    list.filter((one) => one.owner === owner);

  private withPhotos = (one: Kept) => ({
    ...one,
    photos: this.photos
      .filter(({ measurementId }) => measurementId === one.id)
      .map((photo) => ({
        ...photo,
        ...(this.givesPictures && { url: `/as-sent/${encodeURIComponent(photo.picture)}` }),
      })),
  });

  /** Deletes a check-in together with its photos. */
  private remove(table: Kept[], at: number): void {
    const [gone] = table.splice(at, 1);
    this.photos = this.photos.filter(({ measurementId }) => measurementId !== gone?.id);
  }

  private add(owner: string, resource: string, table: Kept[], body: Body) {
    const { mealName, mealTiming, foodId, weight, unit, calories } = (body.payload ?? {}) as Body;
    if (mealName === "poison" && !this.takesAll) throw refusal(400, "Not this");
    if (resource === "photos" && !this.measurements.some((one) => one.id === body.measurementId))
      throw refusal(404, "Measurement not found");
    const meal = { notes: mealName, mealTiming, foods: [{ foodId, quantity: weight, unit, calories }] };
    const { imageBase64: picture, ...fields } = body as Record<string, unknown>;
    const made = {
      ...(mealName ? meal : fields),
      ...(picture !== undefined && { picture }),
      id: this.newId(),
      owner,
      createdAt: this.nextMoment(),
    };
    table.unshift(made);
    return made;
  }

  /** A unique timestamp, later than the last one. */
  private nextMoment(): string {
    this.lastMoment = Math.max(Date.now(), this.lastMoment + 1);
    return new Date(this.lastMoment).toISOString();
  }

  private newId = () => `s${++this.nextId}`;

  private dayOf(owner: string, method: string, body: Body) {
    if (!this.takesAll && (body.drinkLog as DrinkEntry | undefined)?.liters === 99)
      throw refusal(400, "Not this");
    if (method !== "GET") this.days[owner] = withDayUpdate(this.days[owner], body);
    return { data: { mealLogs: this.of(owner, this.meals), lifestyleMetrics: this.days[owner] ?? null } };
  }

  private profileOf(owner: string, method: string, body: Body) {
    if (method !== "GET") this.profiles[owner] = { ...this.profiles[owner], ...body };
    return { data: this.profiles[owner] ?? {} };
  }

  private tick(owner: string, method: string, { records }: Body) {
    const sent = (records ?? []) as AdherenceRecord[];
    if (!this.takesAll && sent.some(({ planMealFoodId }) => planMealFoodId === "poison"))
      throw refusal(400, "Not this");
    if (method !== "GET") this.ticks[owner] = sent;
    return { data: { records: this.ticks[owner] ?? [] } };
  }

  private thread(owner: string, method: string, body: Body) {
    const content: string = body.content ?? "";
    const sent = { id: this.newId(), owner, senderId: owner, content, createdAt: this.nextMoment() };
    if (method === "POST") this.messages.push(sent);
    return { data: method === "POST" ? sent : this.of(owner, this.messages) };
  }

  private user(owner: string, method: string, { mode, payload }: Body) {
    const dataStorageMode = () => (this.onPhones.has(owner) ? "local" : "server");
    if (method === "GET") return { data: { id: owner, role: "client", dataStorageMode: dataStorageMode() } };
    if (mode === "server") {
      if (payload) this.take(owner, payload);
      this.onPhones.delete(owner);
    } else this.onPhones.add(owner);
    const given = mode === "local" && { payload: this.give(owner) };
    return { data: { dataStorageMode: dataStorageMode(), ...given } };
  }

  /** The data that move to a phone. A copy stays on the server. */
  private give(owner: string) {
    const mealLogs = this.of(owner, this.meals);
    const lifestyleMetrics = this.days[owner] ?? null;
    const isEmpty = mealLogs.length === 0 && !lifestyleMetrics;
    const collections = {
      dailyLog: isEmpty ? [] : [{ logDate: `${this.day}T00:00:00.000Z`, mealLogs, lifestyleMetrics }],
      workoutLog: this.of(owner, this.workouts),
      measurement: this.of(owner, this.measurements),
    };
    const photos = this.photosOf(owner).map(({ id, picture, angle, measurementId }) => ({
      url: `/media/${id}/${encodeURIComponent(picture)}`,
      angle,
      measurementId,
    }));
    // A deep copy, so that later changes on the server don't reach the phone.
    return JSON.parse(JSON.stringify({ version: 1, exportedAt: "", collections, photos }));
  }

  /** The first upload from a phone replaces the old copy on the server; later ones are merged. */
  private take(owner: string, { collections }: Payload): void {
    const others = <Item extends Kept>(list: Item[]) => list.filter((one) => one.owner !== owner);
    if (this.onPhones.has(owner)) {
      for (const name of ["meals", "workouts", "measurements", "photos"] as const)
        this[name] = others(this[name] as Kept[]) as never;
      delete this.days[owner];
    }
    for (const { lifestyleMetrics } of collections.dailyLog ?? [])
      if (lifestyleMetrics) this.days[owner] = lifestyleMetrics;
    const join = (list: Kept[], sent: readonly { id?: string }[] = []) => {
      for (const record of sent) {
        const known = list.find(({ id }) => id === record.id);
        if (known) Object.assign(known, record);
        else list.unshift({ ...record, id: record.id ?? this.newId(), owner });
      }
    };
    join(
      this.meals,
      collections.dailyLog?.flatMap(({ mealLogs = [] }) => mealLogs),
    );
    join(this.workouts, collections.workoutLog);
    join(this.measurements, collections.measurement);
  }
}
