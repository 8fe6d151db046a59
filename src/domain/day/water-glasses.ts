import { WATER_GOAL_LITERS } from "./goals";

/** One glass, as it is added with a tap. */
export const WATER_DROP_LITERS = 0.25;
/** The glasses of a day's goal. */
export const WATER_DROP_COUNT = WATER_GOAL_LITERS / WATER_DROP_LITERS;
