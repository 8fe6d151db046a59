export type Point = readonly [x: number, y: number];

/** Someone seen from the side, in hundredths of the picture: the joints from head to foot, then elbow and hand. */
export type Pose = {
  body: readonly [head: Point, neck: Point, hip: Point, knee: Point, foot: Point];
  arm: readonly [Point, Point];
  floor?: readonly [Point, Point];
  /** Knee and foot of the other leg, where it stands apart. */
  otherLeg?: readonly [Point, Point];
};

/** The start and end pose of an exercise; its still picture shows the second. */
export type Movement = readonly [from: Pose, to: Pose];

const upright: Pose["body"] = [
  [50, 18],
  [50, 31],
  [50, 57],
  [52, 75],
  [50, 92],
];
const onTheBench: Pose["body"] = [
  [17, 57],
  [30, 61],
  [57, 63],
  [74, 52],
  [77, 86],
];
const onTheSeat: Pose["body"] = [
  [38, 25],
  [38, 38],
  [38, 64],
  [62, 64],
  [65, 88],
];
const bench: Pose["floor"] = [
  [14, 72],
  [66, 72],
];
const seat: Pose["floor"] = [
  [24, 71],
  [50, 71],
];
const bar: Pose["floor"] = [
  [28, 8],
  [76, 8],
];

const stand: Pose = {
  body: upright,
  arm: [
    [55, 45],
    [57, 58],
  ],
};

export const MOVEMENTS = {
  squat: [
    stand,
    {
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
  ],
  hinge: [
    stand,
    {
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
  ],
  press: [
    {
      body: upright,
      arm: [
        [60, 44],
        [61, 29],
      ],
    },
    {
      body: upright,
      arm: [
        [61, 26],
        [54, 8],
      ],
    },
  ],
  curl: [
    stand,
    {
      body: upright,
      arm: [
        [51, 48],
        [64, 39],
      ],
    },
  ],
  raise: [
    stand,
    {
      body: upright,
      arm: [
        [64, 33],
        [79, 32],
      ],
    },
  ],
  toes: [
    {
      body: [
        [50, 23],
        [50, 36],
        [50, 62],
        [52, 78],
        [50, 92],
      ],
      arm: [
        [55, 50],
        [57, 63],
      ],
    },
    stand,
  ],
  lie: [
    {
      body: onTheBench,
      arm: [
        [43, 60],
        [38, 46],
      ],
      floor: bench,
    },
    {
      body: onTheBench,
      arm: [
        [33, 46],
        [34, 30],
      ],
      floor: bench,
    },
  ],
  pushUp: [
    {
      body: [
        [17, 66],
        [29, 72],
        [56, 78],
        [74, 82],
        [90, 87],
      ],
      arm: [
        [43, 69],
        [31, 88],
      ],
    },
    {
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
  ],
  lunge: [
    {
      ...stand,
      otherLeg: [
        [48, 75],
        [46, 92],
      ],
    },
    {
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
  ],
  hang: [
    {
      body: [
        [50, 14],
        [49, 27],
        [48, 52],
        [56, 68],
        [47, 82],
      ],
      arm: [
        [65, 27],
        [54, 9],
      ],
      floor: bar,
    },
    {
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
      floor: bar,
    },
  ],
  sit: [
    {
      body: onTheSeat,
      arm: [
        [32, 52],
        [48, 49],
      ],
      floor: seat,
    },
    {
      body: onTheSeat,
      arm: [
        [48, 51],
        [63, 47],
      ],
      floor: seat,
    },
  ],
  crunch: [
    {
      body: [
        [18, 77],
        [29, 81],
        [56, 82],
        [70, 60],
        [84, 84],
      ],
      arm: [
        [38, 70],
        [49, 68],
      ],
    },
    {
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
  ],
} satisfies Record<string, Movement>;

export type MovementName = keyof typeof MOVEMENTS;

// The first that fits the exercise's English name.
const WORDS: readonly (readonly [RegExp, MovementName])[] = [
  [/calf raise|shin raise|shrug/, "toes"],
  [/push-up|plank|climber|burpee|rollout/, "pushUp"],
  [/rear delt|kickback|good morning/, "hinge"],
  [/pull.up|hanging|chest dip|pulldown/, "hang"],
  [/crunch|dead bug|leg raise|get up|twist/, "crunch"],
  [/(bench|chest) press|fly|lying|skull|floor|bridge|thrust|pullover/, "lie"],
  [/seated row|leg (press|curl|extension)|bike|ride|preacher|bench dip|abduction|adduction/, "sit"],
  [/lunge|step-up|walk|split/, "lunge"],
  [/squat|jump|flip/, "squat"],
  [/upright|curl|pushdown/, "curl"],
  [/deadlift|row|swing|back extension/, "hinge"],
  [/press|triceps|slam|strike/, "press"],
];

export const movementNameOf = (english: string): MovementName =>
  WORDS.find(([words]) => words.test(english))?.[1] ?? "raise";

const between = ([x, y]: Point, to: Point, share: number): Point => [
  x + (to[0] - x) * share,
  y + (to[1] - y) * share,
];

/** Interpolates between the two poses of a movement. */
export function poseAt([from, to]: Movement, share: number): Pose {
  const at = (start: Point, end: Point) => between(start, end, share);
  const [head, neck, hip, knee, foot] = from.body;
  return {
    body: [
      at(head, to.body[0]),
      at(neck, to.body[1]),
      at(hip, to.body[2]),
      at(knee, to.body[3]),
      at(foot, to.body[4]),
    ],
    arm: [at(from.arm[0], to.arm[0]), at(from.arm[1], to.arm[1])],
    floor: to.floor,
    otherLeg: from.otherLeg &&
      to.otherLeg && [at(from.otherLeg[0], to.otherLeg[0]), at(from.otherLeg[1], to.otherLeg[1])],
  };
}
