import { DateTimeField, type DateTimeFieldProps } from "../forms/DateTimeField";

export type AdminDateInputProps = Pick<
  DateTimeFieldProps,
  "mode" | "value" | "onChange" | "accessibilityLabel" | "disabled" | "minimumDate" | "maximumDate"
>;

/** The field for a day or a time in the staff forms. */
export const AdminDateInput = (props: AdminDateInputProps) => (
  <DateTimeField
    {...props}
    className="min-h-40 justify-center rounded-8 border border-m-text/25 bg-transparent px-12"
    textClassName="font-normal text-14"
  />
);
