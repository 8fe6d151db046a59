/** The props that the quick-log sheet passes to each step that logs food. */
export interface FoodStepProps {
  /** The meal to log to; by default the one for the time of day. */
  slot?: string;
  /** Called when something was logged; the sheet closes then. */
  onDone: () => void;
}
