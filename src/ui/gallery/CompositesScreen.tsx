import { useState } from "react";
import { View } from "react-native";
import { BrandMark } from "../brand/BrandMark";
import { SegmentTabs } from "../forms/SegmentTabs";
import { Icon } from "../Icon";
import { SectionHeader } from "../SectionHeader";
import { StepperInput } from "../StepperInput";
import { StatTile } from "../staff/stats/StatTile";
import { HUE_KEYS } from "../theme/palettes";
import { UserAvatar } from "../UserAvatar";
import { GalleryFrame, GallerySection } from "./GalleryFrame";
import { MetricTile } from "./MetricTile";
import { TickGauge } from "./TickGauge";

export function CompositesScreen() {
  const [period, setPeriod] = useState("week");
  const [weight, setWeight] = useState(80.5);
  return (
    <GalleryFrame title="Composites">
      <GallerySection title="TickGauge">
        <TickGauge
          ratio={0.62}
          value="1,488"
          label="Calories left"
          icon={<Icon n="ph-fire" s={20} className="text-brand-text" />}
        />
        <View className="flex-row gap-12">
          {[{ ratio: 0.25, value: "25%" }, { ratio: 1, value: "100%" }, { loading: true }].map((gauge) => (
            <View key={gauge.value ?? "loading"} className="flex-1">
              <TickGauge size="sm" maxSize={140} valueSize={20} {...gauge} />
            </View>
          ))}
        </View>
      </GallerySection>
      <GallerySection title="MetricTile">
        <View className="flex-row flex-wrap justify-between gap-y-8">
          {HUE_KEYS.map((hue) => (
            <View key={hue} style={{ width: "48%" }}>
              <MetricTile label={hue} value="0.25" unit="L" ratio={0.4} icon="ph-drop" hue={hue} />
            </View>
          ))}
        </View>
      </GallerySection>
      <GallerySection title="StatTile">
        <View className="flex-row gap-12">
          <StatTile label="Eaten" value="0" className="flex-1" />
          <StatTile
            label="Goal"
            value="2,400"
            unit="kcal"
            hint="+5% vs last week"
            hintTone="up"
            className="flex-1"
          />
        </View>
      </GallerySection>
      <GallerySection title="Headers and tabs">
        <SectionHeader title="Today" actionLabel="Edit" onAction={() => undefined} />
        <SegmentTabs
          accessibilityLabel="Period"
          value={period}
          onChange={setPeriod}
          options={[
            { value: "day", label: "Day" },
            { value: "week", label: "Week" },
            { value: "month", label: "Month" },
          ]}
        />
      </GallerySection>
      <GallerySection title="StepperInput">
        <StepperInput
          value={weight}
          onChange={setWeight}
          unitLabel="kg"
          decreaseLabel="Decrease"
          increaseLabel="Increase"
        />
      </GallerySection>
      <GallerySection title="Brand and avatars">
        <View className="flex-row items-center gap-16">
          <BrandMark size={48} />
          <UserAvatar name="Coached Client" size={40} />
          <UserAvatar name="Solo" size={32} />
        </View>
      </GallerySection>
    </GalleryFrame>
  );
}
