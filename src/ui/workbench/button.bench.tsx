import { View } from "react-native";
import { Button, type ButtonColor, type ButtonProps, type ButtonVariant } from "../Button";
import { Icon } from "../Icon";
import { IconButton } from "../IconButton";
import { Case, useCalls } from "./Case";

const VARIANTS: ButtonVariant[] = ["contained", "tonal", "outlined", "danger", "text"];
const COLORS: ButtonColor[] = ["primary", "error", "success", "inherit", "dark"];
const LONG = "Save this workout with all of its sets and notes for next week";
const SAVE = "Save";

const STATES: [string, ButtonProps][] = [
  ["loading", { loading: true, startIcon: "ph-check" }],
  ["disabled", { disabled: true, startIcon: "ph-check" }],
  ["small", { size: "small", endIcon: "ph-caret-down" }],
  ["large", { size: "large" }],
];

export default function ButtonBench() {
  const calls = useCalls();
  return (
    <>
      {VARIANTS.map((variant) => (
        <Case key={variant} name={variant} className="flex-row flex-wrap gap-8">
          {COLORS.map((color) => (
            <Button
              key={color}
              variant={variant}
              color={color}
              startIcon="ph-heart"
              onPress={calls("onPress")}
            >
              {color}
            </Button>
          ))}
        </Case>
      ))}
      {STATES.map(([name, props]) => (
        <Case key={name} name={name} className="flex-row flex-wrap gap-8">
          {VARIANTS.map((variant) => (
            <Button key={variant} variant={variant} onPress={calls("onPress")} {...props}>
              {SAVE}
            </Button>
          ))}
        </Case>
      ))}
      <Case name="full width" className="gap-8">
        <Button
          variant="contained"
          fullWidth
          startIcon="ph-plus"
          endIcon="ph-arrow-right"
          onPress={calls("onPress")}
        >
          {LONG}
        </Button>
        <Button variant="contained" fullWidth className="rounded-full bg-success">
          {SAVE}
        </Button>
      </Case>
      <Case name="icons" className="flex-row items-center gap-12">
        <Button startIcon={<Icon n="ph-drop" s={24} className="text-success" />} variant="tonal">
          {7}
        </Button>
        <Button startIcon={<Icon n="ph-drop" s={24} />} variant="contained" accessibilityLabel="Water">
          <Icon n="ph-plus" s={20} className="text-on-brand" />
        </Button>
      </Case>
      <Case name="icon buttons" className="flex-row items-center gap-12">
        <IconButton n="ph-x" accessibilityLabel="Close" onPress={calls("onPress")} />
        <IconButton n="ph-heart" filled iconClassName="text-brand-text" accessibilityLabel="Like" />
        <IconButton n="ph-caret-right" mirrorInRtl className="bg-m-action" accessibilityLabel="Next" />
        <IconButton n="ph-trash" disabled accessibilityLabel="Delete" onPress={calls("onPress")} />
        <IconButton
          size={56}
          s={28}
          n="ph-plus"
          className="rounded-16 bg-brand"
          iconClassName="text-on-brand"
        />
        <IconButton accessibilityLabel="Photo">
          <View className="h-24 w-24 rounded-full bg-success" />
        </IconButton>
      </Case>
    </>
  );
}
