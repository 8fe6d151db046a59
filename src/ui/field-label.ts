import { createContext, useContext } from "react";

interface FieldLabel {
  readonly id: string;
  readonly name: string;
  readonly setName: (name: string) => void;
}

/** The label of the field that holds a control. */
export const FieldLabelContext = createContext<FieldLabel | null>(null);

/** The id of the label that names the input in the same field. */
export const useLabelId = (): string | undefined => useContext(FieldLabelContext)?.id;

/** What that label says, for controls that need the words themselves. */
export const useLabelName = (): string | undefined => useContext(FieldLabelContext)?.name || undefined;
