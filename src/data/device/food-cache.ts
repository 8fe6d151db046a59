import type { AllFields } from "@/domain/all-fields";
import { numberBlankAsZero, numberOrZero } from "@/domain/numbers";
import { isServedByCount } from "@/domain/nutrition/food-amounts";
import type { Food, FoodPack } from "@/domain/nutrition/records";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import { now } from "@/platform/clock";
import { serially } from "../serially";
import { getLocalDataOwner, requireLocalDataOwner } from "./data-owner";
import { fuzzyFilterFoods, type SearchOptions } from "./food-search";
import { createStore, delTogether, entries, setTogether } from "./stores";

// Foods for the search on this device, with each account's recent ones and favourites. The favourites exist only here.

/** A food as the server sends it. */
type ServerFood = Food & { locale?: string | null };

/** A food as it is cached. */
export interface CachedFood extends Food {
  id: string;
  calories: number;
  protein: number;
  carbs: number;
  fat: number;
  fiber: number | null;
  sugar: number | null;
  sodium: number | null;
  servingSize: number;
  servingUnit: string;
  isVerified: boolean;
  locale: string | null;
  cachedAt: number;
  /** An earlier copy was served by a count, and meals logged with that may still be queued. */
  wasCounted?: boolean;
}

interface StarterPack {
  savedAt: number;
  version: unknown;
  foods: CachedFood[];
}

const store = createStore("korvane-food-cache", "v1");
const FOOD = "food:";
const STARTER_PACK = "meta:starterPack";
/** Keys of per-account data end with the account's id, so that they stay while another account uses the phone. */
const RECENT = "meta:recent/";
/** Set once an account has its recent foods of other phones. */
const FILLED = "meta:recentFilled/";
const FAVORITES = "meta:favorites/";
const PICK_COUNTS = "meta:pickCounts/";
/** Ids of foods that aren't public, for each account that they were cached for. */
const KEPT_FOR = "meta:keptFor/";

const FOODS_KEPT = 500;
const RECENT_KEPT = 40;
const FAVORITES_KEPT = 100;
const PACK_FRESH_MS = 24 * 60 * 60 * 1000;
const WRITTEN_AT_ONCE = 200;

type Content = Map<string, unknown>;

// The store's content in memory, since a search runs at every keystroke. Writes keep it up to date.
let reading: Promise<Content> | undefined;

function content(): Promise<Content> {
  if (!reading) {
    const mine = entries<string>(store).then((all) => new Map(all));
    reading = mine;
    mine.catch(() => {
      if (reading === mine) reading = undefined;
    });
  }
  return reading;
}

/** Read-modify-write of the cache under a mutex. */
const change = <Result>(job: (all: Content) => Promise<Result>): Promise<Result> =>
  serially("food-cache", async () => job(await content()));

async function save(all: Content, pairs: [string, unknown][]): Promise<void> {
  for (let from = 0; from < pairs.length; from += WRITTEN_AT_ONCE) {
    const some = pairs.slice(from, from + WRITTEN_AT_ONCE);
    await setTogether(some, store);
    for (const [key, value] of some) all.set(key, value);
  }
}

async function remove(all: Content, keys: string[]): Promise<void> {
  await delTogether(keys, store);
  for (const key of keys) all.delete(key);
}

/** Fields needed only online or for a review, and one that only the previous copy can tell. */
type NotKept =
  | "barcode"
  | "dietaryType"
  | "keywords"
  | "displayName"
  | "reviewStatus"
  | "flagReason"
  | "flaggedAt"
  | "wasCounted";

/** A food as it is cached; null for one without an id. */
export function normalizeFoodForCache(
  food: ServerFood | null | undefined,
): AllFields<CachedFood, NotKept> | null {
  if (!food?.id) return null;
  return {
    id: String(food.id),
    name: food.name,
    calories: numberOrZero(food.calories),
    protein: numberOrZero(food.protein),
    carbs: numberOrZero(food.carbs),
    fat: numberOrZero(food.fat),
    fiber: givenNumber(food.fiber),
    sugar: givenNumber(food.sugar),
    sodium: givenNumber(food.sodium),
    servingSize: givenNumber(food.servingSize) ?? 100,
    servingUnit: food.servingUnit || "g",
    category: food.category || null,
    imageUrl: food.imageUrl || null,
    brandName: food.brandName || null,
    isVerified: Boolean(food.isVerified),
    locale: food.locale || null,
    status: food.status || null,
    // Tells whether a serving of "3 pieces" was entered as a count or weighed.
    sourceType: food.sourceType || null,
    createdById: food.createdById ?? null,
    cachedAt: now(),
  };
}

const givenNumber = (value: unknown): number | null => (value === null ? null : numberBlankAsZero(value));

type Foods = readonly ServerFood[] | null | undefined;

const normalized = (foods: Foods): CachedFood[] =>
  asArray(foods).flatMap((food) => normalizeFoodForCache(food) ?? []);

const foodIn = (all: Content, id: string) => all.get(FOOD + id) as CachedFood | undefined;

const isPublic = ({ status }: Food): boolean => !status || status === "approved";

/** Takes `status` and `createdById` from the previous copy: foods in plans may lack them. */
const completed = (food: CachedFood, known?: CachedFood): CachedFood => ({
  ...food,
  status: food.status ?? known?.status ?? null,
  createdById: food.createdById ?? known?.createdById ?? null,
  ...(known && (known.wasCounted || isServedByCount(known)) && { wasCounted: true }),
});

/** The writes that cache foods for an account: the one that was signed in before waiting for the mutex. */
function toPairs(all: Content, foods: CachedFood[], owner: string): [string, unknown][] {
  const kept = foods.map((food) => completed(food, foodIn(all, food.id)));
  const pairs = kept.map((food): [string, unknown] => [FOOD + food.id, food]);
  const noted = idsIn(all, KEPT_FOR + owner);
  const more = kept.filter((food) => !isPublic(food) && !noted.includes(food.id)).map(({ id }) => id);
  if (more.length === 0) return pairs;
  const still = noted.filter((id) => all.has(FOOD + id));
  // The ids come first: if the app is closed in between, no other account finds these foods.
  return [[KEPT_FOR + owner, [...new Set([...still, ...more])]], ...pairs];
}

/** Caches foods sent by the server. Evicts the oldest, but never anyone's recent or favourite ones. */
export async function upsertFoods(foods: Foods): Promise<void> {
  const kept = normalized(foods);
  if (kept.length === 0) return;
  const owner = requireLocalDataOwner();
  await change(async (all) => {
    await save(all, toPairs(all, kept, owner));
    await prune(all);
  });
}

export const cacheFoodsAsync = (foods: Foods): void => void upsertFoods(foods).catch(() => undefined);

/**
 * The writes that update these foods, if they are cached. The new data may be partial. `cachedAt` stays, so this
 * doesn't delay their eviction.
 */
const renewed = (all: Content, foods: Foods): [string, unknown][] =>
  asArray(foods).flatMap((food) => {
    const known = foodIn(all, String(food?.id));
    const renewal = known && normalizeFoodForCache({ ...known, ...food });
    return renewal ? [[FOOD + renewal.id, { ...completed(renewal, known), cachedAt: known.cachedAt }]] : [];
  });

/**
 * Updates cached foods from the library. Recent and favourite ones may be picked for years without a search, and would
 * never get a corrected value.
 */
export const renewFoodsAsync = (foods: Foods): void =>
  void change((all) => save(all, renewed(all, foods))).catch(() => undefined);

/** Removes a food that was deleted from the library, unless it is in anyone's recent or favourite foods. */
export const forgetFood = (id: string): Promise<void> =>
  change(async (all) => {
    if (listedIds(all).has(id)) return;
    const pack = packIn(all);
    if (pack?.foods.some((food) => food.id === id))
      await save(all, [[STARTER_PACK, { ...pack, foods: pack.foods.filter((food) => food.id !== id) }]]);
    await remove(all, [FOOD + id]);
  });

async function prune(all: Content): Promise<void> {
  const foods = foodsIn(all);
  const surplus = foods.length - FOODS_KEPT;
  if (surplus <= 0) return;
  const listed = listedIds(all);
  const oldest = foods
    .filter(({ id }) => !listed.has(id))
    .sort((a, b) => a.cachedAt - b.cachedAt)
    .slice(0, surplus);
  await remove(
    all,
    oldest.map(({ id }) => FOOD + id),
  );
}

const foodsIn = (all: Content): CachedFood[] =>
  [...all].flatMap(([key, food]) => (key.startsWith(FOOD) ? [food as CachedFood] : []));

/** The ids in all lists of these kinds, or in those of all accounts but one. */
const idsInLists = (all: Content, kinds: readonly string[], but?: string): Set<string> =>
  new Set(
    [...all.keys()].flatMap((key) =>
      kinds.some((kind) => key.startsWith(kind) && key !== kind + but) ? idsIn(all, key) : [],
    ),
  );

const listedIds = (all: Content, but?: string) => idsInLists(all, [RECENT, FAVORITES], but);

function idsIn(all: Content, key: string): string[] {
  const ids = all.get(key);
  return Array.isArray(ids) ? ids.map(String) : [];
}

const foodsOf = (all: Content, ids: string[]): CachedFood[] => ids.flatMap((id) => foodIn(all, id) ?? []);

export const getFoodsByIds = async (ids: string[]): Promise<CachedFood[]> => foodsOf(await content(), ids);

/** The foods that an account may find: public ones, its own, and those that were cached for it. */
function foodsFor(all: Content, owner: string | null): CachedFood[] {
  const own = new Set([KEPT_FOR, RECENT, FAVORITES].flatMap((kind) => idsIn(all, kind + owner)));
  const noted = idsInLists(all, [KEPT_FOR]);
  // Older versions didn't store for whom a food was cached, but most copies have `createdById`.
  const isOwn = ({ id, createdById }: CachedFood) =>
    own.has(id) || (createdById ? String(createdById) === owner : !noted.has(id));
  return foodsIn(all).filter((food) => isPublic(food) || isOwn(food));
}

/** The most recently cached foods. */
export async function getCachedFoods({ limit = 20 }: SearchOptions = {}): Promise<CachedFood[]> {
  return foodsFor(await content(), getLocalDataOwner())
    .sort((a, b) => b.cachedAt - a.cachedAt)
    .slice(0, Math.max(1, limit));
}

const ownIds = async (list: string): Promise<string[]> =>
  idsIn(await content(), list + (getLocalDataOwner() ?? ""));

export const getRecentFoods = async (): Promise<CachedFood[]> => getFoodsByIds(await ownIds(RECENT));
export const getFavoriteFoods = async (): Promise<CachedFood[]> => getFoodsByIds(await ownIds(FAVORITES));
export const getFavoriteIds = (): Promise<string[]> => ownIds(FAVORITES);

/** How often the signed-in account picked each food. */
export const getFoodPickCounts = async (): Promise<Record<string, number>> =>
  pickCountsIn(await content(), getLocalDataOwner());

const pickCountsIn = (all: Content, owner: string | null): Record<string, number> =>
  (all.get(PICK_COUNTS + owner) as Record<string, number> | undefined) ?? {};

/** Adds a picked food to the recent ones; returns their ids, this one first. */
export async function rememberRecentFood(food: ServerFood): Promise<string[]> {
  const picked = normalizeFoodForCache(food);
  if (!picked) return [];
  const owner = requireLocalDataOwner();
  return change(async (all) => {
    const counts = pickCountsIn(all, owner);
    const recent = withFirst(idsIn(all, RECENT + owner), picked.id).slice(0, RECENT_KEPT);
    await save(all, [
      ...toPairs(all, [picked], owner),
      [PICK_COUNTS + owner, { ...counts, [picked.id]: (counts[picked.id] ?? 0) + 1 }],
      [RECENT + owner, recent],
    ]);
    return recent;
  });
}

/** Whether the signed-in account still lacks the foods that it logged on other phones. */
export const lacksRecentFoods = async (): Promise<boolean> =>
  !(await content()).has(FILLED + (getLocalDataOwner() ?? ""));

/** Appends the foods logged on other phones to the recent ones, once for each account; returns whether it did. */
export async function fillRecentFoods(foods: Foods): Promise<boolean> {
  const logged = normalized(foods);
  const owner = requireLocalDataOwner();
  const list = RECENT + owner;
  return change(async (all) => {
    if (logged.length === 0 || all.has(FILLED + owner)) return false;
    const best = logged.map((food) => foodIn(all, food.id) ?? food);
    const recent = [...new Set([...idsIn(all, list), ...best.map(({ id }) => id)])].slice(0, RECENT_KEPT);
    const kept = best.filter(({ id }) => recent.includes(id));
    await save(all, [...toPairs(all, kept, owner), [list, recent], [FILLED + owner, true]]);
    return true;
  });
}

export async function toggleFavoriteFood(
  food: ServerFood,
): Promise<{ favoriteIds: string[]; isFavorite: boolean }> {
  const toggled = normalizeFoodForCache(food);
  if (!toggled) return { favoriteIds: [], isFavorite: false };
  const owner = requireLocalDataOwner();
  return change(async (all) => {
    const before = idsIn(all, FAVORITES + owner);
    const isFavorite = !before.includes(toggled.id);
    const favoriteIds = isFavorite
      ? withFirst(before, toggled.id).slice(0, FAVORITES_KEPT)
      : without(before, toggled.id);
    await save(all, [...toPairs(all, [toggled], owner), [FAVORITES + owner, favoriteIds]]);
    return { favoriteIds, isFavorite };
  });
}

const without = (ids: string[], gone: string): string[] => ids.filter((id) => id !== gone);
const withFirst = (ids: string[], first: string): string[] => [first, ...without(ids, first)];

const packIn = (all: Content): StarterPack | undefined => all.get(STARTER_PACK) as StarterPack | undefined;

/** Common foods, for users who have seen none yet. */
export const getStarterPackFoods = async (): Promise<CachedFood[]> => packIn(await content())?.foods ?? [];

export const starterPackNeedsRefresh = (
  pack: Partial<StarterPack> | null | undefined,
  at: number = now(),
): boolean => !pack?.foods?.length || at - (Number(pack.savedAt) || 0) > PACK_FRESH_MS;

/** Fetches the starter pack, unless the cached one is less than a day old; returns its number of foods. */
export function refreshStarterPack(fetchPack: () => Promise<Reply<FoodPack>>): Promise<number> {
  // A mutex of its own, so that a slow response doesn't block the rest of the cache.
  return serially("food-starter-pack", async () => {
    const kept = packIn(await content());
    if (kept && !starterPackNeedsRefresh(kept)) return kept.foods.length;
    const reply = unwrap(await fetchPack());
    const foods = normalized(reply?.foods);
    if (foods.length > 0) {
      const pack: StarterPack = { savedAt: now(), version: reply?.version ?? null, foods };
      await change((all) => save(all, [[STARTER_PACK, pack], ...renewed(all, reply?.foods)]));
    }
    return foods.length;
  });
}

// Ready for use: no screen needs it yet.
/** Searches all that the device keeps, without the server. */
export async function searchCachedFoods(query: string, options?: SearchOptions): Promise<CachedFood[]> {
  const all = await content();
  const foods = foodsFor(all, getLocalDataOwner());
  const ids = new Set(foods.map(({ id }) => id));
  const pack = packIn(all)?.foods ?? [];
  return fuzzyFilterFoods([...foods, ...pack.filter(({ id }) => !ids.has(id))], query, options);
}

// Ready for use: no screen needs it yet.
/** Searches a list that a screen already has. */
export const filterFoodsByQuery = async <Item extends Food>(
  foods: Item[],
  query: string,
  options?: SearchOptions,
): Promise<Item[]> => fuzzyFilterFoods(foods, query, options);

/** The keys that clearing the cache deletes. Favourites stay, as they exist only here, and what other accounts use. */
function clearable(all: Content): string[] {
  const owner = getLocalDataOwner() ?? undefined;
  const listed = listedIds(all, owner);
  for (const id of idsIn(all, FAVORITES + owner)) listed.add(id);
  return [...all.keys()].filter((key) =>
    key.startsWith(FOOD)
      ? !listed.has(key.slice(FOOD.length))
      : key === STARTER_PACK || [RECENT, FILLED, PICK_COUNTS].some((kind) => key === kind + owner),
  );
}

/** About how many bytes clearing the cache would free. */
export async function estimateFoodCacheBytes(): Promise<number> {
  const all = await content();
  const written = clearable(all).map((key) => JSON.stringify(all.get(key) ?? undefined) ?? "");
  return written.join("").length * 2;
}

export const clearFoodCache = (): Promise<void> => change((all) => remove(all, clearable(all)));

/** Deletes an account's lists, and the foods that aren't public and were cached for no other account. */
export const clearUserFoodCacheMeta = (owner = getLocalDataOwner()): Promise<void> =>
  change(async (all) => {
    if (!owner) return;
    const others = idsInLists(all, [RECENT, FAVORITES, KEPT_FOR], owner);
    const gone = foodsFor(all, owner).filter((food) => !isPublic(food) && !others.has(food.id));
    const lists = [RECENT, FILLED, FAVORITES, PICK_COUNTS, KEPT_FOR].map((kind) => kind + owner);
    await remove(all, [...lists, ...gone.map(({ id }) => FOOD + id)]);
  });
