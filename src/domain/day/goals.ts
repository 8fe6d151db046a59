// The goals of a day's rings and bars, the same for everybody. Those for steps and food are set per client.
export const WATER_GOAL_LITERS = 2.5;
export const SLEEP_GOAL_HOURS = 8;
export const ACTIVITY_GOAL_MINUTES = 30;
