/** The guides in the order of the list. Videos are on the server. */
export const LEARN_GUIDES = [
  { id: "dayTab", type: "video", src: "/learn/day-screen.mp4" },
  { id: "logFood", type: "video", src: "/learn/log-food.mp4" },
  { id: "startWorkout", type: "video", src: "/learn/start-workout.mp4" },
  { id: "mealPlan", type: "video", src: "/learn/meal-plan.mp4" },
  { id: "trainingPlan", type: "video", src: "/learn/training-plan.mp4" },
  { id: "progress", type: "video", src: "/learn/progress.mp4" },
  { id: "logging", type: "article", stepCount: 4 },
  { id: "coachMode", type: "article", stepCount: 4 },
] as const;

export type LearnGuide = (typeof LEARN_GUIDES)[number];
