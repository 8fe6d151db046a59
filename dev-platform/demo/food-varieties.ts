import type { Food } from "@/domain/nutrition/records";

export type DemoFood = Food & { id: string };

type Preparation = readonly [en: string, de: string, ar: string, energy: number];

const FRESH: Preparation[] = [
  ["frozen", "tiefgekühlt", "مجمد", 1],
  ["organic", "bio", "عضوي", 1.02],
];
const MEAT: Preparation[] = [
  ["grilled", "gegrillt", "مشوي", 1.1],
  ["breaded", "paniert", "مغطى بالبقسماط", 1.6],
  ["smoked", "geräuchert", "مدخن", 1.05],
];

const PREPARATIONS: Record<string, Preparation[]> = {
  fruits: [...FRESH, ["dried", "getrocknet", "مجفف", 4]],
  vegetables: [...FRESH, ["roasted", "geröstet", "محمص", 1.7]],
  poultry: MEAT,
  beef: MEAT,
  lamb: MEAT,
  seafood: MEAT,
};

const BRANDS = [
  ["Meadow & Mill", 0.95],
  ["Lindenhof", 1.04],
  ["Bait Al Khair", 1.1],
] as const;

const MACROS = ["calories", "protein", "carbs", "fat"] as const;

function variety(food: DemoFood, suffix: string, energy: number, fields: Partial<Food>): DemoFood {
  const values = MACROS.map((key) => [key, Math.round(Number(food[key]) * energy * 10) / 10]);
  return { ...food, ...Object.fromEntries(values), ...fields, id: `${food.id}-${suffix}`, barcode: null };
}

const prepared = (food: DemoFood) =>
  (PREPARATIONS[food.category ?? ""] ?? []).map(([en, de, ar, energy]) => {
    const name = food.name as Record<"en" | "de" | "ar", string>;
    return variety(food, en, energy, {
      name: { en: `${name.en}, ${en}`, de: `${name.de}, ${de}`, ar: `${name.ar} ${ar}` },
    });
  });

const branded = (food: DemoFood) =>
  BRANDS.map(([brandName, energy], index) => variety(food, `brand-${index}`, energy, { brandName }));

/** A duplicate of a food, added by a user. */
const addedAgain = (food: DemoFood) =>
  variety(food, "again", 1, { isVerified: false, sourceType: "user_submitted" });

/** Prepared and branded variants of the foods, and duplicates of every tenth. */
export const varietiesOf = (foods: DemoFood[]): DemoFood[] => [
  ...foods.flatMap(prepared),
  ...foods.flatMap(branded),
  ...foods.filter((_food, index) => index % 10 === 1).map(addedAgain),
];
