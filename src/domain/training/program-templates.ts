export interface ProgramTemplate {
  id: string;
  /** The body parts it trains, by the names of the exercise library. */
  focus: readonly string[];
  /** The equipment it needs; empty for body weight only. */
  equipment: readonly string[];
  /** The library's exercise names of each day. */
  days: readonly (readonly string[])[];
}

const WHOLE_BODY = [
  "back",
  "chest",
  "lower arms",
  "lower legs",
  "shoulders",
  "upper arms",
  "upper legs",
  "waist",
];
const FREE_WEIGHTS_AND_CABLE = ["barbell", "dumbbell", "cable"];
const GYM = [...FREE_WEIGHTS_AND_CABLE, "leverage machine"];

/** In order of preference: of equally good matches the first is offered. */
export const PLAN_TEMPLATES: readonly ProgramTemplate[] = [
  {
    id: "fullBody",
    focus: WHOLE_BODY,
    equipment: FREE_WEIGHTS_AND_CABLE,
    days: [
      ["barbell back squat", "barbell bench press", "barbell bent over row", "plank"],
      [
        "barbell romanian deadlift",
        "dumbbell incline bench press",
        "cable pulldown",
        "dumbbell lateral raise",
      ],
      ["barbell full squat", "pull up", "dumbbell lunge", "barbell curl"],
    ],
  },
  {
    id: "pushPullLegs",
    focus: WHOLE_BODY,
    equipment: GYM,
    days: [
      [
        "barbell bench press",
        "dumbbell incline bench press",
        "dumbbell lateral raise",
        "dumbbell fly",
        "cable pushdown",
      ],
      ["deadlift", "pull up", "barbell bent over row", "cable seated row", "barbell curl"],
      [
        "barbell back squat",
        "barbell romanian deadlift",
        "lever leg extension",
        "lever lying leg curl",
        "barbell standing calf raise",
      ],
    ],
  },
  {
    id: "upperLower",
    focus: WHOLE_BODY,
    equipment: GYM,
    days: [
      [
        "barbell bench press",
        "barbell bent over row",
        "dumbbell lateral raise",
        "barbell curl",
        "cable pushdown",
      ],
      [
        "barbell back squat",
        "barbell romanian deadlift",
        "lever leg extension",
        "barbell standing calf raise",
      ],
      ["dumbbell incline bench press", "cable pulldown", "cable seated row", "dumbbell fly"],
      ["deadlift", "dumbbell lunge", "lever lying leg curl", "plank"],
    ],
  },
  {
    id: "chestTriceps",
    focus: ["chest", "upper arms", "shoulders"],
    equipment: FREE_WEIGHTS_AND_CABLE,
    days: [
      [
        "barbell bench press",
        "barbell incline bench press",
        "dumbbell fly",
        "barbell close-grip bench press",
        "cable pushdown",
      ],
      [
        "dumbbell incline bench press",
        "chest dip",
        "dumbbell lateral raise",
        "barbell lying triceps extension skull crusher",
        "cable pushdown",
      ],
    ],
  },
  {
    id: "backBiceps",
    focus: ["back", "upper arms", "lower arms"],
    equipment: FREE_WEIGHTS_AND_CABLE,
    days: [
      [
        "deadlift",
        "pull up",
        "barbell bent over row",
        "cable seated row",
        "barbell curl",
        "barbell wrist curl",
      ],
      [
        "cable pulldown",
        "dumbbell one arm bent-over row",
        "cable straight arm pulldown",
        "barbell shrug",
        "dumbbell hammer curl",
        "barbell preacher curl",
      ],
    ],
  },
  {
    id: "shouldersArms",
    focus: ["shoulders", "upper arms", "lower arms"],
    equipment: FREE_WEIGHTS_AND_CABLE,
    days: [
      [
        "barbell seated overhead press",
        "dumbbell lateral raise",
        "cable lateral raise",
        "dumbbell front raise",
        "dumbbell rear delt raise",
      ],
      [
        "barbell curl",
        "barbell close-grip bench press",
        "dumbbell hammer curl",
        "cable pushdown",
        "barbell wrist curl",
      ],
    ],
  },
  {
    id: "legsCore",
    focus: ["upper legs", "lower legs", "waist"],
    equipment: GYM,
    days: [
      [
        "barbell back squat",
        "barbell romanian deadlift",
        "lever leg extension",
        "lever lying leg curl",
        "barbell standing calf raise",
        "hanging leg raise",
      ],
      [
        "barbell full squat",
        "barbell glute bridge",
        "dumbbell lunge",
        "lever seated calf raise",
        "cable kneeling crunch",
        "plank",
      ],
    ],
  },
  {
    id: "dumbbellFullBody",
    focus: WHOLE_BODY,
    equipment: ["dumbbell"],
    days: [
      [
        "dumbbell goblet squat",
        "dumbbell bench press",
        "dumbbell bent over row",
        "dumbbell seated shoulder press",
        "plank",
      ],
      [
        "dumbbell romanian deadlift",
        "dumbbell incline bench press",
        "dumbbell one arm bent-over row",
        "dumbbell biceps curl",
        "dumbbell lying triceps extension",
      ],
      [
        "dumbbell lunge",
        "push-up",
        "dumbbell lateral raise",
        "dumbbell hammer curl",
        "dumbbell standing calf raise",
        "crunch floor",
      ],
    ],
  },
  {
    id: "dumbbellUpper",
    focus: ["chest", "back", "shoulders", "upper arms"],
    equipment: ["dumbbell"],
    days: [
      [
        "dumbbell bench press",
        "dumbbell one arm bent-over row",
        "dumbbell seated shoulder press",
        "dumbbell biceps curl",
        "dumbbell seated triceps extension",
      ],
      [
        "dumbbell incline bench press",
        "dumbbell bent over row",
        "dumbbell lateral raise",
        "dumbbell rear delt raise",
        "dumbbell hammer curl",
        "dumbbell lying triceps extension",
      ],
    ],
  },
  {
    id: "dumbbellLegs",
    focus: ["upper legs", "lower legs", "waist"],
    equipment: ["dumbbell"],
    days: [
      [
        "dumbbell goblet squat",
        "dumbbell romanian deadlift",
        "dumbbell rear lunge",
        "dumbbell step-up",
        "dumbbell standing calf raise",
        "dead bug",
      ],
    ],
  },
  {
    id: "homeFullBody",
    focus: WHOLE_BODY,
    equipment: [],
    days: [
      ["push-up", "jump squat", "elbow lift - reverse push-up", "low glute bridge on floor", "plank"],
      ["incline push-up", "walking lunge", "diamond push-up", "bodyweight standing calf raise", "dead bug"],
      [
        "decline push-up",
        "glute bridge march",
        "bench dip (knees bent)",
        "reverse crunch",
        "mountain climber",
      ],
    ],
  },
  {
    id: "homeUpper",
    focus: ["chest", "back", "shoulders", "upper arms"],
    equipment: [],
    days: [
      [
        "push-up",
        "decline push-up",
        "elbow lift - reverse push-up",
        "diamond push-up",
        "bench dip (knees bent)",
      ],
      [
        "incline push-up",
        "superman push-up",
        "elbow lift - reverse push-up",
        "bodyweight kneeling triceps extension",
        "plank",
      ],
    ],
  },
  {
    id: "homeLegsCore",
    focus: ["upper legs", "lower legs", "waist"],
    equipment: [],
    days: [
      [
        "jump squat",
        "walking lunge",
        "low glute bridge on floor",
        "bodyweight standing calf raise",
        "crunch floor",
        "plank",
      ],
      [
        "walking lunge",
        "glute bridge march",
        "jump squat",
        "reverse crunch",
        "lying leg raise flat bench",
        "dead bug",
      ],
    ],
  },
];

// Ready for use: no screen needs it yet.
export const templateById = (id: string): ProgramTemplate | null =>
  PLAN_TEMPLATES.find((template) => template.id === id) ?? null;

const names = (values: readonly string[]) =>
  values.map((value) => value.trim().toLowerCase()).filter(Boolean);

interface TemplateWish {
  bodyParts?: readonly string[];
  equipment?: readonly string[];
}

// Ready for use: no screen needs it yet.
/** The template that best matches the equipment that someone owns, and then the body parts that they want to train. */
export function bestTemplateFor({ bodyParts = [], equipment = [] }: TemplateWish = {}): ProgramTemplate {
  const wanted = new Set(names(bodyParts));
  const given = names(equipment);
  const owned = given.filter((item) => item !== "body weight");

  const isSpecial = wanted.size > 0 && wanted.size < WHOLE_BODY.length;

  const ranked = PLAN_TEMPLATES.map((template) => {
    const { focus, equipment: needed } = template;
    const uses = needed.filter((item) => owned.includes(item)).length;
    const shared = focus.filter((part) => wanted.has(part)).length;
    return {
      template,
      uses,
      coverage: given.length === 0 || needed.length === 0 ? 1 : uses / needed.length,
      match: isSpecial
        ? shared / (wanted.size + focus.length - shared)
        : Number(focus.length === WHOLE_BODY.length),
    };
  });
  return ranked.reduce((best, next) =>
    (next.coverage - best.coverage || next.match - best.match || next.uses - best.uses) > 0 ? next : best,
  ).template;
}
