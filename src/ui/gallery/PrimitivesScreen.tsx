import { useState } from "react";
import { View } from "react-native";
import { Alert } from "../Alert";
import { Button } from "../Button";
import { Checkbox } from "../Checkbox";
import { CircularProgress } from "../CircularProgress";
import { ConfirmDialog } from "../ConfirmDialog";
import { Badge } from "../forms/Badge";
import { Chip } from "../forms/Chip";
import { SelectField } from "../forms/SelectField";
import { Skeleton } from "../forms/Skeleton";
import { ToggleGroup } from "../forms/ToggleGroup";
import { IconButton } from "../IconButton";
import { LinearProgress } from "../LinearProgress";
import { Num } from "../Num";
import { Radio } from "../Radio";
import { Switch } from "../Switch";
import { Sheet } from "../sheet/Sheet";
import { SheetHead } from "../sheet/SheetHead";
import { Avatar } from "../staff/board/Avatar";
import { Divider } from "../staff/Divider";
import { Text } from "../Text";
import { TextField } from "../TextField";
import { GalleryFrame, GallerySection } from "./GalleryFrame";

const TEXTS = ["h4", "h5", "h6", "subtitle1", "body1", "body2", "caption", "overline"] as const;
const BUTTONS = ["contained", "outlined", "text"] as const;
const SEVERITIES = ["success", "info", "warning", "error"] as const;

const SAVED = "Saved offline, will sync when you reconnect.";

const ROW = "flex-row flex-wrap items-center gap-8";
const nothing = () => undefined;

export const PrimitivesScreen = () => (
  <GalleryFrame title="Primitives">
    <GallerySection title="Text">
      {TEXTS.map((variant) => (
        <Text key={variant} variant={variant}>{`${variant} · Training and food`}</Text>
      ))}
      <Num className="font-bold text-26">2,400</Num>
    </GallerySection>
    <GallerySection title="Buttons">
      {BUTTONS.map((variant) => (
        <View key={variant} className={ROW}>
          <Button variant={variant}>{variant}</Button>
          <Button variant={variant} color="error">
            Error
          </Button>
          <Button variant={variant} disabled>
            Off
          </Button>
        </View>
      ))}
      <Button variant="contained" size="large" fullWidth loading>
        Saving
      </Button>
      <View className={ROW}>
        <IconButton n="ph-heart" accessibilityLabel="Like" />
        <IconButton n="ph-share-network" filled accessibilityLabel="Share" />
        <Badge count={4}>
          <IconButton n="ph-bell" accessibilityLabel="Notifications" />
        </Badge>
      </View>
    </GallerySection>
    <GallerySection title="Chips">
      <View className={ROW}>
        <Chip label="Default" />
        <Chip label="Primary" color="primary" />
        <Chip label="Outlined" className="border border-border bg-transparent" />
        <Chip label="Selected" selected />
        <Chip label="Deletable" onDelete={nothing} />
      </View>
    </GallerySection>
    <Inputs />
    <GallerySection title="Feedback">
      {SEVERITIES.map((severity) => (
        <Alert key={severity} severity={severity} title={severity}>
          {SAVED}
        </Alert>
      ))}
      <LinearProgress value={60} />
      <CircularProgress />
      <Skeleton width={120} height={16} />
      <Skeleton width={32} height={32} circle />
      <Avatar name="Coached Client" />
      <Divider />
    </GallerySection>
    <Overlays />
  </GalleryFrame>
);

function Inputs() {
  const [email, setEmail] = useState("");
  const [units, setUnits] = useState("metric");
  const [span, setSpan] = useState("week");
  const [isOn, setIsOn] = useState(true);
  const [isTicked, setIsTicked] = useState(true);
  const [option, setOption] = useState("First option");
  return (
    <GallerySection title="Inputs">
      <TextField label="Email" value={email} onChangeText={setEmail} />
      <SelectField
        label="Units"
        value={units}
        onChange={setUnits}
        options={[
          { value: "metric", label: "kg, cm" },
          { value: "imperial", label: "lb, in" },
        ]}
      />
      <ToggleGroup
        value={span}
        onChange={setSpan}
        options={[
          { value: "week", label: "Week" },
          { value: "month", label: "Month" },
          { value: "year", label: "Year" },
        ]}
      />
      <View className="flex-row items-center justify-between">
        <Text>Switch</Text>
        <Switch accessibilityLabel="Switch" checked={isOn} onChange={setIsOn} />
      </View>
      <Checkbox label="Checkbox" checked={isTicked} onChange={setIsTicked} />
      {["First option", "Second option"].map((name) => (
        <Radio key={name} label={name} checked={option === name} onChange={() => setOption(name)} />
      ))}
    </GallerySection>
  );
}

function Overlays() {
  const [open, setOpen] = useState<"sheet" | "dialog" | null>(null);
  const close = () => setOpen(null);
  return (
    <GallerySection title="Overlays">
      <Button variant="outlined" onPress={() => setOpen("sheet")}>
        Open sheet
      </Button>
      <Button variant="outlined" onPress={() => setOpen("dialog")}>
        Open dialog
      </Button>
      <Sheet open={open === "sheet"} onClose={close}>
        <SheetHead title="Sheet" onClose={close} />
        <Text className="pb-24">Bottom sheet content.</Text>
      </Sheet>
      <ConfirmDialog
        open={open === "dialog"}
        title="Dialog"
        message="Confirm dialog content."
        confirmLabel="OK"
        cancelLabel="Cancel"
        onConfirm={close}
        onCancel={close}
      />
    </GallerySection>
  );
}
