import { View } from "react-native";
import { cn } from "../cn";
import { Icon } from "../Icon";
import { Text } from "../Text";
import { useIsStaffSurface } from "../theme/StaffSurface";
import { Select, type SelectProps } from "./Select";

export interface SelectFieldProps<Value>
  extends Pick<
    SelectProps<Value>,
    "value" | "options" | "onChange" | "disabled" | "className" | "searchPlaceholder"
  > {
  label?: string;
  size?: "medium" | "small";
}

const STAFF = {
  label: "font-medium text-m-muted",
  box: { medium: "min-h-48 bg-m-action", small: "min-h-48 bg-m-action px-10" },
  value: { medium: "text-15", small: "text-14" },
  caret: "text-m-muted",
};
const CLIENT = {
  label: "text-ink-secondary",
  box: {
    medium: "min-h-52 border border-field bg-surface-card",
    small: "min-h-44 border border-field bg-surface-card px-10",
  },
  value: { medium: "text-16", small: "text-14" },
  caret: "text-chevron",
};

export function SelectField<Value>({
  label,
  size = "medium",
  className,
  disabled = false,
  ...choice
}: SelectFieldProps<Value>) {
  const look = useIsStaffSurface() ? STAFF : CLIENT;
  return (
    <View className={cn("self-stretch", className)}>
      {label ? <Text className={cn("mb-6 text-12", look.label)}>{label}</Text> : null}
      <Select
        {...choice}
        title={label}
        accessibilityLabel={label}
        disabled={disabled}
        showCaret={false}
        trailing={<Icon n="ph-caret-down" s={16} className={look.caret} />}
        className={cn("rounded-12 px-14", look.box[size])}
        textClassName={cn("flex-1", look.value[size])}
      />
    </View>
  );
}
