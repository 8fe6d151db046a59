import { DateTimePickerAndroid } from "@react-native-community/datetimepicker";

export interface DateDialog {
  mode: "date" | "time";
  /** The moment that is chosen at first. */
  value: Date;
  minimumDate?: Date;
  maximumDate?: Date;
  /** Called with the chosen moment, but not if the dialog is dismissed. */
  onChoose: (moment: Date) => void;
}

/** The phone's own dialog for a day or a time of day. */
export function openDateDialog({ onChoose, ...dialog }: DateDialog): void {
  DateTimePickerAndroid.open({
    ...dialog,
    is24Hour: true,
    onValueChange: (_event, moment) => onChoose(moment),
    onDismiss: () => undefined,
  });
}
