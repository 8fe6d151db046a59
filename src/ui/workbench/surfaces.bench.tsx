import { View } from "react-native";
import { Alert, type AlertSeverity } from "../Alert";
import { Button } from "../Button";
import { Card } from "../Card";
import { CardContent } from "../CardContent";
import { Icon } from "../Icon";
import { ListGroup } from "../ListGroup";
import { ListGroupRow } from "../ListGroupRow";
import { MoreToggleRow } from "../MoreToggleRow";
import { Paper } from "../Paper";
import { SHADOWS } from "../shadows";
import { Text } from "../Text";
import { Case, useBenchValue, useCalls } from "./Case";

const LONG =
  "The connection broke before everything had arrived. What you entered is kept and goes out by itself as soon as you are online again.";
const SEVERITIES: AlertSeverity[] = ["success", "info", "warning", "error"];
const UNDO = "Undo";

function Alerts() {
  const calls = useCalls();
  const undo = (
    <Button size="small" onPress={calls("onPress")}>
      {UNDO}
    </Button>
  );
  return (
    <>
      {SEVERITIES.map((severity) => (
        <Case key={severity} name={`alert ${severity}`} className="gap-8">
          <Alert severity={severity} title={severity} action={undo}>
            {LONG}
          </Alert>
          <Alert severity={severity}>{severity}</Alert>
        </Case>
      ))}
      <Case name="alert icon" className="gap-8">
        <Alert icon="ph-barbell" title={LONG} />
        <Alert icon={false} className="border-0">
          <Text variant="body-sm">{LONG}</Text>
        </Alert>
      </Case>
    </>
  );
}

function Lists() {
  const calls = useCalls();
  const [on, setOn] = useBenchValue(true, "onToggle");
  const row = (label: string) => (
    <ListGroupRow key={label} onPress={calls("onPress")} className="min-h-48 gap-12">
      <Icon n="ph-barbell" s={20} />
      <Text className="flex-1 py-8">{label}</Text>
      <Icon n="ph-caret-right" s={16} mirrorInRtl className="text-chevron" />
    </ListGroupRow>
  );
  return (
    <>
      <Case name="list">
        <ListGroup dividerInset={48}>
          {["Units", LONG].map(row)}
          {false}
          <ListGroupRow disabled onPress={calls("onPress")} className="min-h-48">
            <Text>Disabled</Text>
          </ListGroupRow>
          <ListGroupRow className="min-h-48">
            <Text>Only to be read</Text>
          </ListGroupRow>
        </ListGroup>
      </Case>
      <Case name="toggles">
        <ListGroup>
          <ListGroupRow>
            <MoreToggleRow label="Reminders" description={LONG} pressed={on} onToggle={() => setOn(!on)} />
          </ListGroupRow>
          <ListGroupRow>
            <MoreToggleRow label="Disabled" disabled onToggle={calls("onToggle")} />
          </ListGroupRow>
        </ListGroup>
      </Case>
    </>
  );
}

export default function SurfacesBench() {
  const calls = useCalls();
  return (
    <>
      <Case name="card" className="gap-12">
        <Card>
          <CardContent>
            <Text>{LONG}</Text>
          </CardContent>
        </Card>
        <Card onPress={calls("onPress")} accessibilityLabel="Open" className="border-brand">
          <CardContent className="p-24">
            <Text>A card that can be pressed</Text>
          </CardContent>
        </Card>
      </Case>
      <Case name="paper" className="gap-24 p-8">
        <Paper className="p-16">
          <Text>Paper</Text>
        </Paper>
        <Paper className="p-16" style={SHADOWS.md}>
          <Text>Paper with a shadow</Text>
        </Paper>
        <View className="rounded-full bg-surface p-16" style={SHADOWS.card}>
          <Text>No shadow</Text>
        </View>
      </Case>
      <Alerts />
      <Lists />
    </>
  );
}
