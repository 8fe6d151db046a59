import type { Colour } from "./picture";

const SKINS = {
  light: [244, 204, 176],
  fair: [236, 188, 156],
  olive: [214, 164, 124],
  brown: [166, 112, 76],
  dark: [124, 80, 56],
} as const;

const HAIRS = {
  black: [44, 36, 38],
  brown: [96, 62, 40],
  auburn: [150, 78, 48],
  blond: [206, 160, 92],
  grey: [150, 150, 154],
  blue: [86, 106, 150],
  rose: [180, 110, 120],
} as const;

const SHIRTS: Colour[] = [
  [46, 94, 150],
  [196, 74, 92],
  [58, 136, 124],
  [212, 146, 56],
  [108, 88, 152],
  [74, 84, 104],
];

const WALLS: Colour[] = [
  [206, 222, 226],
  [232, 222, 208],
  [214, 224, 208],
  [226, 216, 228],
];

/** The looks of a demo person. */
export type Looks = {
  skin: Colour;
  hair: Colour;
  hairdo: "short" | "curls" | "long" | "bun" | "scarf" | "bald";
  beard: boolean;
  glasses: boolean;
  shirt: Colour;
  wall: Colour;
};

type Row = [skin: keyof typeof SKINS, hair: keyof typeof HAIRS, hairdo: Looks["hairdo"], more?: string];

const PEOPLE: Record<string, Row> = {
  "user-jonas": ["fair", "brown", "short", "beard"],
  "user-mia": ["light", "auburn", "long"],
  "user-sara": ["fair", "blond", "bun"],
  "user-daniel": ["olive", "black", "short", "glasses"],
  "user-alex": ["brown", "black", "curls", "glasses"],
  "client-amelie": ["light", "brown", "long"],
  "client-luis": ["olive", "black", "short", "beard"],
  "client-mara": ["fair", "blond", "long", "glasses"],
  "coach-amira": ["olive", "rose", "scarf"],
  "coach-maximilian": ["light", "grey", "short", "beard glasses"],
  "coach-elena": ["light", "auburn", "bun"],
  "coach-kwame": ["dark", "black", "bald", "beard"],
  "coach-giulia": ["olive", "brown", "curls"],
  "coach-deniz": ["olive", "black", "short", "beard"],
  "coach-pierre": ["fair", "grey", "short"],
  "coach-hannah": ["light", "blond", "long"],
  "coach-marta": ["olive", "black", "bun", "glasses"],
  "coach-nadia": ["brown", "blue", "scarf"],
  "coach-yara": ["olive", "brown", "long"],
};

export function looksOf(personId: string): Looks {
  const [skin, hair, hairdo, more = ""] = PEOPLE[personId] ?? ["fair", "brown", "short"];
  const place = Object.keys(PEOPLE).indexOf(personId) + SHIRTS.length;
  return {
    skin: SKINS[skin],
    hair: HAIRS[hair],
    hairdo,
    beard: more.includes("beard"),
    glasses: more.includes("glasses"),
    shirt: SHIRTS[place % SHIRTS.length] as Colour,
    wall: WALLS[place % WALLS.length] as Colour,
  };
}
