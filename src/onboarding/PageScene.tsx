import type { Gender, Goal, OnboardingAnswers } from "@/domain/onboarding/answers";
import type { OnboardingPageId } from "@/domain/onboarding/pages";
import type { MetricHue } from "@/ui/theme/palettes";
import { type MascotPose, OnboardingScene } from "./scenes/OnboardingScene";
import { useIsCrowded } from "./use-is-crowded";

export const PAGE_SCENES: Readonly<Partial<Record<OnboardingPageId, MetricHue>>> = {
  welcome: "green",
  gender: "mint",
  age: "blue",
  height: "lilac",
  weight: "peach",
  goal: "green",
  level: "mint",
  storage: "lilac",
  done: "green",
};

/** Pages with little text: their scene is large and follows the text. */
export const SCENE_FIRST_PAGES: ReadonlySet<OnboardingPageId> = new Set(["welcome", "done"] as const);

const GOAL_SCENES: Readonly<Record<Goal, { tone: MetricHue; pose: MascotPose }>> = {
  weightLoss: { tone: "peach", pose: "stand" },
  maintenance: { tone: "green", pose: "wave" },
  muscleGain: { tone: "mint", pose: "cheer" },
  sportActive: { tone: "mint", pose: "wave" },
};

const FIGURES: Readonly<Partial<Record<Gender, string>>> = {
  male: "/onboarding/gender-male.svg",
  female: "/onboarding/gender-female.svg",
};

const POSES: Readonly<Partial<Record<OnboardingPageId, MascotPose>>> = { welcome: "wave", done: "cheer" };

interface PageSceneProps {
  pageId: OnboardingPageId;
  answers?: OnboardingAnswers;
  /** The scene of a question is always small, that of other pages only if there is little room. */
  compact?: boolean;
}

/** The mascot of a page. Its key repeats the entrance when an answer changes the figure. */
export function PageScene({ pageId, answers, compact = !SCENE_FIRST_PAGES.has(pageId) }: PageSceneProps) {
  const isCrowded = useIsCrowded();
  if (isCrowded && !SCENE_FIRST_PAGES.has(pageId)) return null;

  const goal = pageId === "goal" && answers?.goal ? GOAL_SCENES[answers.goal] : undefined;
  if (goal) return <OnboardingScene key={answers?.goal} compact tone={goal.tone} mascotPose={goal.pose} />;

  const tone = PAGE_SCENES[pageId];
  if (!tone) return null;
  const pose = POSES[pageId] ?? "stand";
  const figure = pose === "stand" && answers?.gender ? FIGURES[answers.gender] : undefined;
  return (
    <OnboardingScene
      key={figure ?? pageId}
      compact={compact}
      tone={tone}
      mascotPose={pose}
      mascotSource={figure}
    />
  );
}
