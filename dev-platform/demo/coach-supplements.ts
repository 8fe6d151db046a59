import { intakesOf } from "../resources/nutrition";
import { supplementTemplatesOf } from "../resources/supplement-templates";
import { supplementsOf } from "../resources/supplements";
import type { Store } from "../store";
import { momentBefore } from "./calendar";

const planned = (id: string, dosage: string, timing: string, notes: string | null = null) => ({
  supplementId: `supplement-${id}`,
  dosage,
  timing,
  notes,
});

const TEMPLATES = [
  {
    id: "supplement-template-basics",
    name: "Basics",
    description: "For everybody who trains twice a week",
    supplements: [
      planned("creatine", "5 g", "post_workout"),
      planned("omega3", "2 capsules", "with_meal"),
      planned("magnesium", "300 mg", "before_bed", "Not together with iron"),
    ],
    givenTo: ["client-amelie"],
  },
  {
    id: "supplement-template-winter",
    name: "Through the winter without a cold, for clients who train outdoors",
    description: null,
    supplements: [planned("vitamin-d", "2000 IU", "morning"), planned("sara-greens", "1 scoop", "morning")],
    givenTo: [],
  },
  {
    id: "supplement-template-new",
    name: "Race week",
    description: "For the last days before a marathon",
    supplements: [],
    givenTo: [],
  },
];

const made = (createdById: string, id: string, name: Record<string, string>, fields: object = {}) => ({
  ...fields,
  id: `supplement-${id}`,
  name,
  type: "coach",
  status: "approved",
  createdById,
});

/** What the coaches of a company have made themselves, and what a client of theirs takes. */
export function fillCoachSupplements(store: Store): void {
  for (const supplement of [
    made(
      "user-sara",
      "sara-greens",
      { en: "Green blend", de: "Grüne Mischung", ar: "مزيج أخضر" },
      { brand: "Northlight", category: "vitamins", dosage: "1 scoop", timing: "morning", form: "powder" },
    ),
    made(
      "user-sara",
      "sara-whey",
      { en: "Whey blend for clients who can't stand the taste of any other powder" },
      {
        brand: "Northlight",
        category: "protein",
        dosage: "25–30 g per serving",
        timing: "post_workout",
        form: "powder",
        description: { en: "Mixes with cold water too." },
        calories: 120,
        protein: 24,
        carbs: 3,
        fat: 0,
      },
    ),
    made(
      "user-daniel",
      "daniel-night",
      { en: "Night minerals" },
      { category: "minerals", dosage: "2 tablets" },
    ),
    made("user-daniel", "daniel-bcaa", { en: "Amino drink" }, { category: "amino-acids", brand: "Roth" }),
  ])
    supplementsOf(store).put(supplement);
  for (const template of TEMPLATES)
    supplementTemplatesOf(store).put({ ...template, createdById: "user-sara" });
  for (const [index, id] of ["creatine", "omega3", "vitamin-d", "creatine", "omega3"].entries())
    intakesOf(store).put({
      id: `intake-${index}`,
      clientId: "user-jonas",
      supplementId: `supplement-${id}`,
      dosage: null,
      notes: null,
      takenAt: momentBefore(5 - index, 8),
    });
}
