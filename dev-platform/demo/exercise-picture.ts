import type { Exercise } from "@/domain/records";
import type { Store } from "../store";
import { exercisesOf } from "../training";
import { type Colour, drawnPicture, type Line } from "./picture";

type Point = readonly [x: number, y: number];

/** Someone seen from the side, in hundredths of the picture: the joints from head to foot, then elbow and hand. */
type Pose = {
  body: readonly [head: Point, neck: Point, hip: Point, knee: Point, foot: Point];
  arm: readonly [Point, Point];
  floor?: readonly [Point, Point];
  /** Knee and foot of the other leg, where it stands apart. */
  otherLeg?: readonly [Point, Point];
};

const standing: Pose["body"] = [
  [50, 18],
  [50, 31],
  [50, 57],
  [52, 75],
  [50, 92],
];
const lying: Pose["body"] = [
  [17, 57],
  [30, 61],
  [57, 63],
  [74, 52],
  [77, 86],
];
const bench: Pose["floor"] = [
  [14, 72],
  [66, 72],
];

const POSES = {
  stand: {
    body: standing,
    arm: [
      [55, 45],
      [57, 58],
    ],
  },
  squat: {
    body: [
      [58, 30],
      [52, 42],
      [36, 63],
      [61, 69],
      [50, 92],
    ],
    arm: [
      [62, 52],
      [66, 42],
    ],
  },
  hinge: {
    body: [
      [74, 33],
      [63, 42],
      [37, 52],
      [46, 72],
      [45, 92],
    ],
    arm: [
      [63, 57],
      [62, 71],
    ],
  },
  press: {
    body: standing,
    arm: [
      [61, 26],
      [54, 8],
    ],
  },
  curl: {
    body: standing,
    arm: [
      [51, 48],
      [64, 39],
    ],
  },
  raise: {
    body: standing,
    arm: [
      [64, 33],
      [79, 32],
    ],
  },
  lie: {
    body: lying,
    arm: [
      [33, 46],
      [34, 30],
    ],
    floor: bench,
  },
  pushUp: {
    body: [
      [19, 50],
      [31, 57],
      [57, 68],
      [74, 77],
      [90, 87],
    ],
    arm: [
      [30, 72],
      [31, 88],
    ],
  },
  lunge: {
    body: [
      [48, 16],
      [48, 29],
      [47, 56],
      [68, 62],
      [68, 92],
    ],
    arm: [
      [51, 43],
      [51, 57],
    ],
    otherLeg: [
      [37, 82],
      [17, 91],
    ],
  },
  hang: {
    body: [
      [50, 27],
      [50, 39],
      [49, 64],
      [56, 80],
      [47, 94],
    ],
    arm: [
      [60, 27],
      [54, 9],
    ],
    floor: [
      [28, 8],
      [76, 8],
    ],
  },
  sit: {
    body: [
      [38, 25],
      [38, 38],
      [38, 64],
      [62, 64],
      [65, 88],
    ],
    arm: [
      [48, 51],
      [63, 47],
    ],
    floor: [
      [24, 71],
      [50, 71],
    ],
  },
  crunch: {
    body: [
      [30, 52],
      [35, 64],
      [56, 82],
      [70, 60],
      [84, 84],
    ],
    arm: [
      [46, 58],
      [53, 64],
    ],
  },
} satisfies Record<string, Pose>;

// The first that fits the exercise's name.
const POSE_OF: readonly (readonly [RegExp, keyof typeof POSES])[] = [
  [/push-up|plank|climber|burpee/, "pushUp"],
  [/crunch|dead bug|leg raise flat|get up/, "crunch"],
  [/bench press|fly|lying|skull|floor|bridge/, "lie"],
  [/pull up|hanging|chest dip|pulldown/, "hang"],
  [/seated row|leg extension|seated calf|bike|preacher|bench dip/, "sit"],
  [/lunge|step-up/, "lunge"],
  [/squat/, "squat"],
  [/deadlift|row|rear delt|swing/, "hinge"],
  [/overhead|shoulder press|seated triceps/, "press"],
  [/raise|apart/, "raise"],
  [/curl|pushdown/, "curl"],
];

const WALLS: Record<string, Colour> = {
  back: [219, 234, 254],
  cardio: [254, 226, 226],
  chest: [254, 243, 199],
  shoulders: [237, 233, 254],
  "upper arms": [220, 252, 231],
  "upper legs": [255, 237, 213],
  waist: [224, 242, 254],
};

const INK: Colour = [31, 41, 55];
const IRON: Colour = [100, 116, 139];

function exercisePicture({ name, bodyPart, equipment }: Exercise): Buffer {
  const english = typeof name === "object" ? String(name?.en) : String(name);
  const isCalfRaise = english.includes("calf");
  const [, chosen = "stand"] = POSE_OF.find(([words]) => words.test(english)) ?? [];
  const { body, arm, floor, otherLeg }: Pose = POSES[isCalfRaise ? "stand" : chosen];
  const [head, neck, hip, knee, foot] = body;
  const [elbow, hand] = arm;
  const line = (from: Point, to: Point, width: number, colour = INK): Line => ({ from, to, width, colour });
  const weight = { barbell: 9, dumbbell: 5, kettlebell: 6 }[equipment ?? ""];
  return drawnPicture(WALLS[bodyPart ?? ""] ?? [241, 245, 249], [
    ...(floor ? [line(floor[0], floor[1], 2, IRON)] : []),
    ...(equipment === "cable" ? [line(hand, [96, 4], 0.7, IRON)] : []),
    ...(otherLeg ? [line(hip, otherLeg[0], 4.2), line(otherLeg[0], otherLeg[1], 3.4)] : []),
    line(head, head, 7),
    line(neck, hip, 5.5),
    line(hip, knee, 4.5),
    line(knee, foot, 3.6),
    line(neck, elbow, 3.2),
    line(elbow, hand, 2.8),
    ...(weight ? [line(hand, hand, weight, IRON)] : []),
  ]);
}

const drawn = new Map<string, Buffer>();

/** The picture of a library exercise, drawn when it is first asked for. */
export function answerExercisePicture(store: Store, path: string): Response {
  const exercise = exercisesOf(store).find(({ imageUrl }) => imageUrl === path);
  if (!exercise) return new Response("Not found", { status: 404 });
  const picture = drawn.get(path) ?? exercisePicture(exercise);
  drawn.set(path, picture);
  return new Response(new Uint8Array(picture), {
    headers: { "Content-Type": "image/png", "Cache-Control": "public, max-age=86400" },
  });
}
