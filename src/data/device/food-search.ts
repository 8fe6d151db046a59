import type { Food } from "@/domain/nutrition/records";

export interface SearchOptions {
  limit?: number;
}

/** The searched text of a food, in lower case. */
interface SearchText {
  whole: string;
  words: string[];
}

// Cached: a search runs at every keystroke over the same foods.
const known = new WeakMap<Food, SearchText>();

function searchTextOf(food: Food): SearchText {
  const before = known.get(food);
  if (before) return before;
  const whole = `${nameText(food.name)} ${food.brandName ?? ""}`.trim().toLowerCase();
  const text = { whole, words: whole.split(/\s+/) };
  known.set(food, text);
  return text;
}

/** A name in all its languages, so that each finds the food. */
function nameText(name: Food["name"]): string {
  if (typeof name === "string") return name;
  return Object.values(name ?? {})
    .filter((text) => typeof text === "string")
    .join(" ");
}

/** The foods that match the query, best first. Fuzzy matching applies only if nothing matches literally. */
export function fuzzyFilterFoods<Item extends Food>(
  foods: Item[],
  typed: string | null | undefined,
  { limit = 30 }: SearchOptions = {},
): Item[] {
  const query = (typed ?? "").trim().toLowerCase();
  if (query.length < 2) return [];
  const searched = foods.filter(({ id }) => id);
  const found = ranked(searched, (text) => plainRank(text, query));
  const best = found.length > 0 ? found : ranked(searched, rankWithMistakes(query));
  return best.slice(0, Math.max(1, limit));
}

/** The foods that have a rank, the lowest first; equal ones keep their order. */
const ranked = <Item extends Food>(foods: Item[], rank: (text: SearchText) => number | null): Item[] =>
  foods
    .flatMap((food) => {
      const at = rank(searchTextOf(food));
      return at === null ? [] : [{ food, at }];
    })
    .sort((a, b) => a.at - b.at)
    .map(({ food }) => food);

function plainRank({ whole, words }: SearchText, query: string): number | null {
  if (whole.startsWith(query)) return 0;
  if (words.some((word) => word.startsWith(query))) return 1;
  return whole.includes(query) ? 2 : null;
}

/** Whether a food matches literally. */
export const matchesLiterally = (food: Food, typed: string): boolean =>
  plainRank(searchTextOf(food), typed.trim().toLowerCase()) !== null;

const MISTAKES_ALLOWED = 0.3;
const BITS = 32;

/**
 * The edit distance between the query and the most similar part of a text, by the bit-parallel algorithm of Myers
 * (1999): it searches a thousand foods between two keystrokes.
 */
function rankWithMistakes(typed: string): (text: SearchText) => number | null {
  const query = typed.slice(0, BITS);
  const last = 1 << (query.length - 1);
  const places = new Map<number, number>();
  for (let at = 0; at < query.length; at++) {
    const code = query.charCodeAt(at);
    places.set(code, (places.get(code) ?? 0) | (1 << at));
  }
  return ({ whole }) => {
    let more = -1;
    let less = 0;
    let mistakes = query.length;
    let fewest = mistakes;
    for (let at = 0; at < whole.length; at++) {
      const equal = places.get(whole.charCodeAt(at)) ?? 0;
      const vertical = equal | less;
      const horizontal = (((equal & more) + more) ^ more) | equal;
      let up = less | ~(horizontal | more);
      let down = more & horizontal;
      if (up & last) mistakes += 1;
      else if (down & last) mistakes -= 1;
      up <<= 1;
      down <<= 1;
      more = down | ~(vertical | up);
      less = up & vertical;
      if (mistakes < fewest) fewest = mistakes;
    }
    return fewest <= query.length * MISTAKES_ALLOWED ? fewest : null;
  };
}
