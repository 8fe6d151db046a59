import { exerciseStillFromAnimation } from "@/domain/training/exercise-pictures";
import type { Exercise } from "@/domain/training/records";
import type { Store } from "../store";
import { exercisesOf } from "../training";
import { MOVEMENTS, type Movement, movementNameOf, type Point, type Pose, poseAt } from "./exercise-poses";
import { type Colour, drawnAnimation, drawnPicture, type Line } from "./picture";

const FRAMES = 7;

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
const WEIGHTS: Record<string, number> = {
  barbell: 9,
  "olympic barbell": 9,
  "trap bar": 9,
  "smith machine": 9,
  "ez barbell": 7,
  "medicine ball": 7,
  kettlebell: 6,
  dumbbell: 5,
  weighted: 5,
};

function linesOf({ body, arm, floor, otherLeg }: Pose, equipment = ""): Line[] {
  const [head, neck, hip, knee, foot] = body;
  const [elbow, hand] = arm;
  const line = (from: Point, to: Point, width: number, colour = INK): Line => ({ from, to, width, colour });
  const weight = WEIGHTS[equipment];
  return [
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
  ];
}

// Slower at both ends, as people move.
const framesOf = (movement: Movement): Pose[] =>
  Array.from({ length: FRAMES }, (_, index) =>
    poseAt(movement, (1 - Math.cos((index / (FRAMES - 1)) * Math.PI)) / 2),
  );

const DRAWERS = {
  png: (wall: Colour, movement: Movement, equipment?: string) =>
    drawnPicture({ wall, lines: linesOf(movement[1], equipment) }),
  gif: (wall: Colour, movement: Movement, equipment?: string) =>
    drawnAnimation(
      wall,
      framesOf(movement).map((pose) => linesOf(pose, equipment)),
    ),
};

const drawn = new Map<string, Buffer>();

function pictureOf({ name, bodyPart, equipment }: Exercise, kind: keyof typeof DRAWERS): Buffer {
  const english = typeof name === "object" ? String(name?.en) : String(name);
  const wall = WALLS[bodyPart ?? ""] ?? [241, 245, 249];
  const movement = movementNameOf(english.toLowerCase());
  // Many exercises look the same, so each look is drawn once.
  const look = [kind, bodyPart, movement, equipment].join();
  const picture = drawn.get(look) ?? DRAWERS[kind](wall, MOVEMENTS[movement], equipment ?? undefined);
  drawn.set(look, picture);
  return picture;
}

/** The still or the moving picture of a library exercise, drawn when it is first asked for. */
export function answerExercisePicture(store: Store, path: string): Response {
  const kind = path.endsWith(".gif") ? "gif" : "png";
  // Beside each moving picture there is a still one of the same name.
  const exercise = exercisesOf(store).find(({ imageUrl, gifUrl }) =>
    [imageUrl, gifUrl, exerciseStillFromAnimation(gifUrl)].includes(path),
  );
  if (!exercise) return new Response("Not found", { status: 404 });
  return new Response(new Uint8Array(pictureOf(exercise, kind)), {
    headers: { "Content-Type": `image/${kind}`, "Cache-Control": "public, max-age=86400" },
  });
}
