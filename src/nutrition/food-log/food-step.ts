/** What the quick-log sheet gives to each step that logs food. */
export interface FoodStepProps {
  /** The meal that is logged to; without one it goes by the clock. */
  slot?: string;
  /** Something was logged: the sheet closes. */
  onDone: () => void;
}
