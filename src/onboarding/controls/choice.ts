/** What the single choices of the questions have in common. */
export interface Choice<Id extends string> {
  id: Id;
  label: string;
  description?: string;
  testId?: string;
}

export interface ChoiceProps<Id extends string> {
  options: readonly Choice<Id>[];
  value: Id | undefined;
  /** Also called for a press on the chosen option. */
  onChange: (id: Id) => void;
  ariaLabel: string;
}
