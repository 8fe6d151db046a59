// What the rings and bars of a day fill up to. Steps and food have goals of their own, set per client.
export const WATER_GOAL_LITERS = 2.5;
export const SLEEP_GOAL_HOURS = 8;
export const ACTIVITY_GOAL_MINUTES = 30;
