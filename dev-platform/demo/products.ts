import type { Product } from "../foods";
import { barcodeOf } from "./barcode";

// Name | brand | pack | unit | kcal | protein | carbs | fat, all values per 100 of the unit
const TABLE = `
Haferdrink Natur | Hafermeister | 1 l | ml | 46 | 0.8 | 7.1 | 1.5
Nut and cocoa spread | Oak & Honey | 400 g | g | 539 | 6.3 | 57.5 | 30.9
Ginger lemonade | Fizzy Fox | 330 ml | ml | 38 | 0 | 9.3 | 0
Butter biscuits | Oak & Honey | 200 g | g | 478 | 7.4 | 72 | 17
Laban | Palm Garden | 360 ml | ml | 58 | 3.3 | 4.5 | 3
Date syrup | Palm Garden | 400 g | g | 293 | 1.6 | 71 | 0.2
Skyr Vanille | Nordkind | 450 g | g | 74 | 9.6 | 8.3 | 0.2
Chocolate oat bar | Oak & Honey | 3 × 40 g | g | 431 | 8.1 | 58 | 17
Sweet chilli crisps | Fizzy Fox | 150 g | g | 512 | 6.1 | 55 | 29
Rote-Linsen-Nudeln | Hafermeister | 250 g | g | 335 | 25 | 50 | 1.8
`;

/** What the open product database knows and the platform's own library doesn't. */
export const PRODUCTS: Product[] = TABLE.trim()
  .split("\n")
  .map((line, index) => {
    const [name = "", brandName = "", quantity = "", servingUnit = "g", ...values] = line
      .split("|")
      .map((cell) => cell.trim());
    const [calories = 0, protein = 0, carbs = 0, fat = 0] = values.map(Number);
    const id = barcodeOf(200_000_000_000 + index);
    return { id, name: { en: name }, brandName, quantity, servingUnit, calories, protein, carbs, fat };
  });
