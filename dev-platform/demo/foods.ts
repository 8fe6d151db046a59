import { barcodeOf } from "./barcode";
import { type DemoFood, varietiesOf } from "./food-varieties";

// English | German | Arabic | category | kcal | protein | carbs | fat | fibre | one serving in grams | what one piece
// is called, if the food is counted; all values per 100 g
const TABLE = `
Apple | Apfel | تفاح | fruits | 52 | 0.3 | 14 | 0.2 | 2.4 | 180
Banana | Banane | موز | fruits | 89 | 1.1 | 23 | 0.3 | 2.6 | 120
Orange | Orange | برتقال | fruits | 47 | 0.9 | 12 | 0.1 | 2.4 | 150
Strawberries | Erdbeeren | فراولة | fruits | 32 | 0.7 | 7.7 | 0.3 | 2 | 150
Blueberries | Heidelbeeren | توت أزرق | fruits | 57 | 0.7 | 14 | 0.3 | 2.4 | 100
Dates | Datteln | تمر | fruits | 282 | 2.5 | 75 | 0.4 | 8 | 30
Grapes | Weintrauben | عنب | fruits | 69 | 0.7 | 18 | 0.2 | 0.9 | 120
Mango | Mango | مانجو | fruits | 60 | 0.8 | 15 | 0.4 | 1.6 | 150
Avocado | Avocado | أفوكادو | fruits | 160 | 2 | 8.5 | 14.7 | 6.7 | 100
Tomato | Tomate | طماطم | vegetables | 18 | 0.9 | 3.9 | 0.2 | 1.2 | 100
Cucumber | Gurke | خيار | vegetables | 15 | 0.7 | 3.6 | 0.1 | 0.5 | 100
Carrot | Karotte | جزر | vegetables | 41 | 0.9 | 10 | 0.2 | 2.8 | 80
Broccoli | Brokkoli | بروكلي | vegetables | 34 | 2.8 | 7 | 0.4 | 2.6 | 150
Spinach | Spinat | سبانخ | vegetables | 23 | 2.9 | 3.6 | 0.4 | 2.2 | 100
Bell pepper | Paprika | فلفل حلو | vegetables | 31 | 1 | 6 | 0.3 | 2.1 | 120
Potatoes, boiled | Kartoffeln, gekocht | بطاطس مسلوقة | vegetables | 87 | 1.9 | 20 | 0.1 | 1.8 | 200
Sweet potato | Süßkartoffel | بطاطا حلوة | vegetables | 86 | 1.6 | 20 | 0.1 | 3 | 180
Mixed salad | Gemischter Salat | سلطة مشكلة | vegetables | 20 | 1.2 | 3.4 | 0.2 | 1.6 | 150
Chickpeas, cooked | Kichererbsen, gekocht | حمص مسلوق | legumes | 164 | 8.9 | 27 | 2.6 | 7.6 | 120
Lentils, cooked | Linsen, gekocht | عدس مطبوخ | legumes | 116 | 9 | 20 | 0.4 | 7.9 | 150
Kidney beans | Kidneybohnen | فاصوليا حمراء | legumes | 127 | 8.7 | 23 | 0.5 | 6.4 | 120
Hummus | Hummus | حمص بالطحينة | legumes | 166 | 7.9 | 14 | 9.6 | 6 | 50
Tofu | Tofu | توفو | legumes | 144 | 15 | 2.8 | 8.7 | 2.3 | 125
Rolled oats | Haferflocken | شوفان | grains | 372 | 13.5 | 59 | 7 | 10 | 50
White rice, cooked | Reis, gekocht | أرز أبيض مطبوخ | grains | 130 | 2.7 | 28 | 0.3 | 0.4 | 180
Brown rice, cooked | Vollkornreis, gekocht | أرز بني مطبوخ | grains | 123 | 2.7 | 26 | 1 | 1.6 | 180
Pasta, cooked | Nudeln, gekocht | معكرونة مطبوخة | grains | 158 | 5.8 | 31 | 0.9 | 1.8 | 200
Whole wheat bread | Vollkornbrot | خبز القمح الكامل | grains | 247 | 13 | 41 | 3.4 | 7 | 50
Flatbread | Fladenbrot | خبز عربي | grains | 275 | 9.1 | 56 | 1.2 | 2.2 | 80
Quinoa, cooked | Quinoa, gekocht | كينوا مطبوخة | grains | 120 | 4.4 | 21 | 1.9 | 2.8 | 150
Muesli | Müsli | موسلي | grains | 366 | 9.7 | 66 | 5.9 | 7.7 | 60
Couscous, cooked | Couscous, gekocht | كسكس مطبوخ | grains | 112 | 3.8 | 23 | 0.2 | 1.4 | 150
Chicken breast | Hähnchenbrust | صدر دجاج | poultry | 165 | 31 | 0 | 3.6 | 0 | 150
Turkey breast | Putenbrust | صدر ديك رومي | poultry | 135 | 30 | 0 | 0.7 | 0 | 150
Beef mince, lean | Rinderhack, mager | لحم بقري مفروم | beef | 176 | 20 | 0 | 10 | 0 | 125
Beef steak | Rindersteak | ستيك بقري | beef | 217 | 26 | 0 | 12 | 0 | 180
Lamb chop | Lammkotelett | ريش غنم | lamb | 282 | 25 | 0 | 20 | 0 | 150
Salmon | Lachs | سلمون | seafood | 208 | 20 | 0 | 13 | 0 | 150
Tuna in water | Thunfisch im eigenen Saft | تونة بالماء | seafood | 116 | 26 | 0 | 0.8 | 0 | 100
Cod | Kabeljau | سمك القد | seafood | 82 | 18 | 0 | 0.7 | 0 | 150
Prawns | Garnelen | روبيان | seafood | 99 | 24 | 0.2 | 0.3 | 0 | 120
Egg | Ei | بيضة | eggs | 155 | 13 | 1.1 | 11 | 0 | 55
Egg white | Eiklar | بياض البيض | eggs | 52 | 11 | 0.7 | 0.2 | 0 | 33
Low-fat quark | Magerquark | جبن قريش | dairy | 67 | 12 | 4 | 0.2 | 0 | 250
Greek yoghurt | Griechischer Joghurt | زبادي يوناني | dairy | 97 | 9 | 3.6 | 5 | 0 | 150
Natural yoghurt | Naturjoghurt | زبادي | dairy | 61 | 3.5 | 4.7 | 3.3 | 0 | 150
Milk, 1.5 % | Milch, 1,5 % | حليب قليل الدسم | dairy | 47 | 3.4 | 4.9 | 1.5 | 0 | 200
Feta | Feta | جبن فيتا | dairy | 264 | 14 | 4.1 | 21 | 0 | 50
Gouda | Gouda | جبن جودا | dairy | 356 | 25 | 2.2 | 27 | 0 | 30
Cottage cheese | Hüttenkäse | جبن حبيبي | dairy | 98 | 11 | 3.4 | 4.3 | 0 | 150
Butter | Butter | زبدة | fats | 717 | 0.9 | 0.1 | 81 | 0 | 10
Olive oil | Olivenöl | زيت زيتون | fats | 884 | 0 | 0 | 100 | 0 | 10
Almonds | Mandeln | لوز | nuts | 579 | 21 | 22 | 50 | 12.5 | 30
Walnuts | Walnüsse | جوز | nuts | 654 | 15 | 14 | 65 | 6.7 | 30
Peanut butter | Erdnussbutter | زبدة الفول السوداني | nuts | 588 | 25 | 20 | 50 | 6 | 20
Chia seeds | Chiasamen | بذور الشيا | nuts | 486 | 17 | 42 | 31 | 34 | 15
Dark chocolate | Zartbitterschokolade | شوكولاتة داكنة | sweets | 546 | 4.9 | 61 | 31 | 7 | 25
Honey | Honig | عسل | sweets | 304 | 0.3 | 82 | 0 | 0.2 | 20
Vanilla ice cream | Vanilleeis | آيس كريم فانيليا | sweets | 207 | 3.5 | 24 | 11 | 0.7 | 75
Croissant | Croissant | كرواسون | bakery | 406 | 8.2 | 46 | 21 | 2.6 | 60
Falafel | Falafel | فلافل | meals | 333 | 13 | 32 | 18 | 4.9 | 100
Lentil soup | Linsensuppe | شوربة عدس | meals | 60 | 3.7 | 9 | 1.1 | 2.5 | 300
Margherita pizza | Pizza Margherita | بيتزا مارغريتا | meals | 250 | 11 | 31 | 9 | 2 | 350
Chicken curry with rice | Hähnchencurry mit Reis | كاري الدجاج مع الأرز | meals | 145 | 9 | 16 | 5 | 1.2 | 400
Whey protein powder | Molkenprotein | بروتين مصل اللبن | protein | 380 | 78 | 7 | 5 | 0 | 30
Protein bar | Proteinriegel | لوح بروتين | protein | 360 | 33 | 36 | 11 | 8 | 55
Orange juice | Orangensaft | عصير برتقال | beverages | 45 | 0.7 | 10 | 0.2 | 0.2 | 200
Cappuccino | Cappuccino | كابتشينو | beverages | 40 | 2.2 | 3.6 | 1.9 | 0 | 200
Cola | Cola | كولا | beverages | 42 | 0 | 10.6 | 0 | 0 | 330
Boiled egg | Gekochtes Ei | بيضة مسلوقة | eggs | 155 | 13 | 1.1 | 11 | 0 | 55 | egg
Toast | Toastbrot | توست | bakery | 265 | 8 | 49 | 3.5 | 3 | 25 | slice
Muesli bar | Müsliriegel | لوح الموسلي | snacks | 420 | 7 | 64 | 14 | 5 | 40 | bar
Rice cake | Reiswaffel | كعكة الأرز | snacks | 387 | 8 | 82 | 3 | 4 | 9 | piece
Stuffed vine leaf | Gefülltes Weinblatt | ورق عنب | meals | 150 | 3 | 19 | 7 | 2 | 35 | piece
Hamburger | Hamburger | برغر | fast-food | 254 | 13 | 30 | 9 | 1.4 | 120 | piece
Chips | Pommes frites | بطاطس مقلية | fast-food | 312 | 3.4 | 41 | 15 | 3.8 | 150
Turkey ham | Putenschinken | لحم ديك رومي مدخن | processed-meat | 107 | 19 | 2 | 2.5 | 0 | 30
Ketchup | Ketchup | كاتشب | sauces | 101 | 1 | 25 | 0.1 | 0.3 | 15
Mustard | Senf | خردل | sauces | 66 | 4.4 | 5 | 4 | 3.3 | 10
Tomato sauce | Tomatensauce | صلصة الطماطم | sauces | 45 | 1.4 | 7 | 1.3 | 1.5 | 125
Tahini | Tahin | طحينة | sauces | 595 | 17 | 21 | 54 | 9 | 15
Cinnamon | Zimt | قرفة | spices | 247 | 4 | 81 | 1.2 | 53 | 3
Baby porridge | Babybrei | عصيدة أطفال | baby | 75 | 2.4 | 11 | 2.3 | 0.8 | 190
Baking powder | Backpulver | مسحوق الخبز | other | 53 | 0 | 28 | 0 | 0.2 | 5
`;

// By category: sugar as a share of the carbs, and milligrams of sodium per 100 g. Other foods have no values.
const SUGAR: Record<string, number> = { fruits: 0.8, dairy: 1, sweets: 0.85, beverages: 0.95, sauces: 0.7 };
const SODIUM: Record<string, number> = { dairy: 60, bakery: 450, meals: 380, "fast-food": 420, sauces: 900 };

export const slugOf = (name: string) =>
  name
    .toLowerCase()
    .replace(/[^a-z]+/g, "-")
    .replace(/^-|-$/g, "");
const rounded = (value: number) => Math.round(value * 10) / 10;

const STAPLES: DemoFood[] = TABLE.trim()
  .split("\n")
  .map((line, index) => {
    const [en = "", de, ar, category = "", ...values] = line.split("|").map((cell) => cell.trim());
    const [calories = 0, protein = 0, carbs = 0, fat = 0, fiber = 0, serving = 100] = values.map(Number);
    const perServing = (per100: number) => rounded((per100 * serving) / 100);
    const measured = (per100: number | undefined) => (per100 === undefined ? null : perServing(per100));
    return {
      id: `food-${slugOf(en)}`,
      name: { en, de, ar },
      brandName: category === "protein" ? "Northlight" : null,
      category,
      calories: perServing(calories),
      protein: perServing(protein),
      carbs: perServing(carbs),
      fat: perServing(fat),
      fiber: perServing(fiber),
      sugar: measured(SUGAR[category] && SUGAR[category] * carbs),
      sodium: measured(SODIUM[category]),
      servingSize: serving,
      servingUnit: values[6] ?? (category === "beverages" ? "ml" : "g"),
      barcode: barcodeOf(400_000_000_000 + index),
      imageUrl: null,
      isVerified: true,
      sourceType: "import",
      status: "approved",
    };
  });

/** Entered as "3 pieces": the serving size is a count, not grams. */
const COUNTED: DemoFood = {
  id: "food-date-balls",
  name: { en: "Date balls", de: "Dattelkugeln", ar: "كرات التمر" },
  brandName: null,
  category: "sweets",
  calories: 210,
  protein: 4.5,
  carbs: 33,
  fat: 7.5,
  fiber: null,
  sugar: null,
  sodium: null,
  servingSize: 3,
  servingUnit: "piece",
  barcode: null,
  imageUrl: null,
  isVerified: false,
  sourceType: "user_submitted",
  status: "approved",
};

export const FOODS: DemoFood[] = [...STAPLES, COUNTED, ...varietiesOf(STAPLES)];
