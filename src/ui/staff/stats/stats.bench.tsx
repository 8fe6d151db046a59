import { View } from "react-native";
import { Button } from "../../Button";
import { Text } from "../../Text";
import { Case } from "../../workbench/Case";
import { Panel } from "../Panel";
import { ActivityItem } from "./ActivityItem";
import { AdminSparkline } from "./AdminSparkline";
import { KpiCard } from "./KpiCard";
import { ProgressRow } from "./ProgressRow";
import { StatStrip } from "./StatStrip";
import { StatTile } from "./StatTile";

const LONG = "Clients who have logged at least one workout this week";
const VALUES = [12, 18, null, 15, 22, 19, 27];

function Panels() {
  return (
    <Case name="panel" className="gap-12">
      <Panel title="Clients" action={<Button size="small">All</Button>}>
        <Text>Content</Text>
      </Panel>
      <Panel title={LONG} flush action={<Button size="small">All</Button>}>
        <View className="bg-surface-2 p-16">
          <Text>Content that reaches the edges</Text>
        </View>
      </Panel>
      <Panel action={<Button size="small">Only an action</Button>} />
      <Panel>
        <Text>Neither title nor action</Text>
      </Panel>
    </Case>
  );
}

export default function StatsBench() {
  return (
    <>
      <Case name="stat tiles" className="gap-8">
        <View className="flex-row gap-8">
          <StatTile label="Sets" value={18} size="sm" className="flex-1" />
          <StatTile label="Volume" value="8,240" unit="kg" hint="+12%" hintTone="up" className="flex-1" />
          <StatTile label={LONG} value="2" hint={LONG} hintTone="down" className="flex-1" />
        </View>
        <View className="flex-row gap-8">
          <StatTile label="Time" value="52:10" size="lg" align="center" className="flex-1" />
          <StatTile label="Records" value={3} size="xl" tone="accent" unit="new" className="flex-1" />
        </View>
      </Case>
      <Case name="stat strip" className="gap-12">
        <StatStrip
          stats={[
            { key: "open", label: "Open", value: "€1,234,567.50" },
            { key: "paid", label: LONG, value: "€120.00" },
            { key: "bills", label: "Bills", value: 12 },
          ]}
        />
        <StatStrip
          stats={[
            { key: "open", label: "Open", value: ["£0.00", "€1,234,567.50"] },
            { key: "paid", label: "Paid", value: ["£0.00", "€120.00"] },
            { key: "bills", label: "Bills", value: 12 },
          ]}
        />
        <StatStrip stats={[{ key: "alone", label: "Alone", value: "—" }]} />
      </Case>
      <Panels />
      <Case name="key figures" className="flex-row flex-wrap gap-12">
        {[
          <KpiCard
            key="1"
            icon="ph-users-three"
            label="Clients"
            value={12345}
            series={VALUES}
            delta={12.5}
          />,
          <KpiCard key="2" icon="ph-chart-line-up" label={LONG} value="12345678901" tint="neutral" />,
          <KpiCard
            key="3"
            icon="ph-warning-circle"
            label="Overdue"
            value="€1,200"
            tint="accent2"
            tinted
            delta={-3}
          />,
          <KpiCard key="4" icon="ph-users-three" label="Nothing yet" value={null} />,
        ].map((card) => (
          <View key={card.key} className="w-170">
            {card}
          </View>
        ))}
      </Case>
      <Case name="progress" className="gap-12">
        <ProgressRow label="Storage" value={42} suffix="%" />
        <ProgressRow label={LONG} value={150} tint="accent2" />
        <ProgressRow label="Half" value={30} max={60} />
      </Case>
      <Case name="sparklines" className="gap-12">
        <AdminSparkline data={VALUES} />
        <AdminSparkline data={[52, 58, 50, 60]} zeroBased={false} tint="accent2" />
        <AdminSparkline data={VALUES} variant="bar" tint="neutral" />
        <AdminSparkline data={[5, null]} />
      </Case>
      <Case name="activity">
        <ActivityItem icon="ph-barbell" text={LONG} time="2 h" />
        <ActivityItem icon="ph-warning-circle" text="Payment failed" time="3 h" tint="accent2" isLast />
      </Case>
    </>
  );
}
