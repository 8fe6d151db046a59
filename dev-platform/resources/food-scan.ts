import { randomUUID } from "node:crypto";
import { z } from "zod";
import {
  AMOUNT_UNITS,
  amountToGrams,
  normalizeAmountUnit,
  referenceServingGrams,
} from "@/domain/nutrition/food-amounts";
import type { Food, FoodScanItem } from "@/domain/nutrition/records";
import { localizedName } from "@/domain/replies";
import ar from "@/i18n/ar.json";
import de from "@/i18n/de.json";
import { toWesternDigits } from "@/i18n/digits";
import en from "@/i18n/en.json";
import { bodyOf, type Platform, type Request, refuse, signedIn, wrapped } from "../app";
import { permissionsOf } from "../coaching";
import { PLATES, type PlateFood } from "../demo/plates";
import { foodsOf, type LibraryFood } from "../foods";
import { peopleOf } from "../people";
import { correctedQuery, searched } from "../search";
import { text } from "../shapes";
import { todayOf } from "../today";

const DAILY_LIMIT = 20;
const LONGEST_TEXT = 500;

const description = z.object({ text: text.max(LONGEST_TEXT), locale: text });
const photo = z.object({
  image: z.instanceof(File),
  sourceImageHash: z.string().regex(/^[0-9a-f]{64}$/, "is no SHA-256"),
  locale: text,
  contextText: text.max(LONGEST_TEXT).optional(),
});

const DECIMAL_SIGN = /(?<=\d)[,٫](?=\d)/g;
const BETWEEN_FOODS = /[,;\n،]|\s(?:and|with|und|mit|مع)\s|\s(?=و\S)/iu;

/** The units as the app writes them, short and in full, in each of its languages. */
const UNITS = new Map(
  [en, de, ar].flatMap((texts) =>
    AMOUNT_UNITS.flatMap((unit) =>
      [texts[`coach.nutrition.units.${unit}`], texts[`coach.nutrition.unitsFull.${unit}`]].map(
        (word) => [word.toLowerCase(), unit] as const,
      ),
    ),
  ),
);
const UNIT = [...UNITS.keys(), "slices?", "pieces?"].sort((a, b) => b.length - a.length).join("|");
const AMOUNT = new RegExp(`(\\d+(?:\\.\\d+)?)\\s*(${UNIT})?(?=\\s|$)`, "iu");

/** Whether a food's name, up to its first comma, ends with the given word. */
const isKindOf = ({ name }: LibraryFood, word: string): boolean =>
  Object.values(typeof name === "string" ? { name } : (name ?? {})).some((text) =>
    ` ${text?.split(",")[0]}`.toLowerCase().endsWith(` ${word.toLowerCase()}`),
  );

/** A food of the library as a scan reports it, with the library's values for the estimated weight. */
function reported(food: LibraryFood, locale: string, item: FoodScanItem): FoodScanItem {
  const grams = Number(item.estimatedQuantityGrams);
  const share = grams / referenceServingGrams(food);
  const part = (value: Food["calories"]) =>
    value === null || value === undefined ? null : Number(value) * share;
  const { calories, protein, carbs, fat, fiber, sugar, sodium } = food;
  return {
    ...item,
    name: localizedName(food.name, locale),
    category: food.category,
    matchedFood: food,
    matchedExistingItem: true,
    isVerified: Boolean(food.isVerified),
    nutrition: {
      calories: part(calories),
      protein: part(protein),
      carbs: part(carbs),
      fat: part(fat),
      fiber: part(fiber),
      sugar: part(sugar),
      sodium: part(sodium),
    },
  };
}

/** A fake analysis of meals: a photo selects one of a few plates, a text is searched for names of foods. */
export function registerFoodScan({ api, store }: Platform): void {
  const foods = foodsOf(store);
  const scans = store.table<{ id: string; userId: string; day: string }>("foodScans");

  const permitted = (c: Request): string => {
    const me = signedIn(c);
    const hasCoach = Boolean(peopleOf(store).get(me)?.coachId);
    if (hasCoach && permissionsOf(store).get(me)?.canUseAiFoodLog === false)
      refuse(403, "The coach has not enabled AI food logging", "COACH_AI_FOOD_DISABLED");
    return me;
  };

  /** Ignores words before a food's name: "fried in olive oil" finds the oil. */
  const foodNamed = (name: string): LibraryFood | undefined => {
    const library = foods.filter(({ status }) => status === "approved");
    const words = name.split(/\s+/);
    // "Eier" are found as "Ei".
    const endings = words
      .map((_word, at) => words.slice(at).join(" "))
      .flatMap((ending) => [ending, ending.replace(/er$/i, "")]);
    const known = endings.find((ending) => searched(library, ending).length > 0);
    const wanted = known ?? correctedQuery(library, name) ?? name;
    const hits = searched(library, wanted);
    // "Rice" is white rice, and no rice cake.
    return hits.find((food) => isKindOf(food, wanted)) ?? hits[0];
  };

  const itemsIn = (said: string, locale: string): FoodScanItem[] =>
    toWesternDigits(said)
      .replace(DECIMAL_SIGN, ".")
      .split(BETWEEN_FOODS)
      .flatMap((phrase) => {
        const [amount = "", count, unit] = AMOUNT.exec(phrase) ?? [];
        const name = phrase
          .replace(amount, "")
          .replace(/^\s*(of|an?|the|و)(?=\s)/iu, "")
          .trim();
        if (!name) return [];
        const food = foodNamed(name);
        const quantity = Number(count ?? 1);
        const inUnit = UNITS.get(unit?.toLowerCase() ?? "") ?? normalizeAmountUnit(unit ?? "pcs");
        const estimatedQuantityGrams = amountToGrams(quantity, inUnit, food);
        const item = { quantity, unit: inUnit, estimatedQuantityGrams, detectedBy: "voice", eaten: true };
        if (food) return reported(food, locale, item);
        const calories = estimatedQuantityGrams * 1.5;
        const nutrition = { calories, protein: calories / 20, carbs: calories / 8, fat: calories / 30 };
        return { ...item, name, nutrition, matchedFood: null, type: "ai_estimate", isEstimated: true };
      });

  const onPlate = ({ foodId, ...item }: PlateFood, locale: string): FoodScanItem => {
    const food = foodId ? foods.get(foodId) : undefined;
    return food ? reported(food, locale, item) : item;
  };

  api.post("/ai/food-scan", async (c) => {
    const me = permitted(c);
    if (!c.req.header("content-type")?.startsWith("multipart/")) {
      const { text: said, locale } = await bodyOf(c, description);
      return c.json(wrapped({ items: itemsIn(said, locale) }));
    }
    const form = photo.safeParse(await c.req.parseBody());
    if (!form.success) return refuse(400, "The form is not complete", "INVALID_BODY", form.error.issues);
    const day = todayOf(c);
    const spent = scans.filter((scan) => scan.userId === me && scan.day === day).length;
    if (spent >= DAILY_LIMIT)
      refuse(429, `All photo scans are used (${DAILY_LIMIT} per day)`, "AI_SCAN_DAILY_LIMIT");
    scans.put({ id: randomUUID(), userId: me, day });
    const { sourceImageHash, locale, contextText = "" } = form.data;
    const plate = PLATES[Number.parseInt(sourceImageHash.slice(0, 8), 16) % PLATES.length] ?? [];
    const hidden = itemsIn(contextText, locale).map((item) => ({ ...item, visibility: "hidden" }));
    return c.json(
      wrapped({
        items: [...plate.map((food) => onPlate(food, locale)), ...hidden],
        remainingScansToday: DAILY_LIMIT - spent - 1,
        dailyScanLimit: DAILY_LIMIT,
      }),
    );
  });
}
