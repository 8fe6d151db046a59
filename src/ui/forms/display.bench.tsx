import { useState } from "react";
import { View } from "react-native";
import { Button } from "../Button";
import { Text } from "../Text";
import { Case, useCalls } from "../workbench/Case";
import { DisplayText } from "./DisplayText";
import { FabActionSheet } from "./FabActionSheet";
import { FigureText } from "./FigureText";
import { formatMoney } from "./money";
import { RichText } from "./RichText";

const RICH = [
  "Train <strong>three times</strong> a week,<br>then <em>rest</em>. <b>Read <i>more</i> at",
  '<a href="https://example.com">example.com</a></b> or <a href="mailto:hello@example.com">write to us</a>. 1 &lt; 2',
].join(" ");

const HEADLINES = { tab: "Day", section: "Your week", arabic: "اليوم" };
const FIGURES = { gain: "+1,234.50", clock: "07:11" };

const TILES = [
  { id: "photo", icon: "ph-camera", label: "Take a photo" },
  { id: "weight", icon: "ph-scales", label: "Weight" },
  { id: "measure", icon: "ph-ruler", label: "Measurements of the whole body" },
  { id: "note", icon: "ph-notebook", label: "Note", disabled: true },
  { id: "sleep", icon: "ph-moon", label: "Sleep" },
] as const;

function Tiles() {
  const calls = useCalls();
  const [count, setCount] = useState(0);
  return (
    <Case name="action sheet" className="flex-row gap-12">
      <Button onPress={() => setCount(3)}>Three tiles</Button>
      <Button onPress={() => setCount(5)}>Five tiles</Button>
      <FabActionSheet
        open={count > 0}
        onClose={() => {
          calls("onClose")();
          setCount(0);
        }}
        title="Add progress"
        items={TILES.slice(0, count || 5).map((tile) => ({
          ...tile,
          onSelect: calls(`onSelect ${tile.id}`),
        }))}
      />
    </Case>
  );
}

export default function DisplayBench() {
  return (
    <>
      <Case name="display text" className="gap-8">
        <DisplayText className="text-ink" latinStyle={{ fontSize: 32 }} arabicStyle={{ fontSize: 28 }}>
          {HEADLINES.tab}
        </DisplayText>
        <DisplayText className="text-ink" latinWeight={600} uppercase={false} style={{ fontSize: 20 }}>
          {HEADLINES.section}
        </DisplayText>
        <DisplayText className="text-ink" style={{ fontSize: 24 }}>
          {HEADLINES.arabic}
        </DisplayText>
      </Case>
      <Case name="figures" className="gap-8">
        <FigureText className="text-success">{FIGURES.gain}</FigureText>
        <FigureText className="text-ink" size={32} lineHeight={40}>
          {FIGURES.clock}
        </FigureText>
      </Case>
      <Case name="money" className="gap-4">
        {["EUR", "USD", "KWD", "IQD", "JPY"].map((currency) => (
          <View key={currency} className="flex-row">
            {(["en", "de", "ar"] as const).map((language) => (
              <Text key={language} className="flex-1">
                {formatMoney(1234.5, language, currency)}
              </Text>
            ))}
          </View>
        ))}
      </Case>
      <Case name="rich text" className="gap-8">
        <RichText html={RICH} />
        <RichText variant="h2" html="A <b>large</b> <a>headline</a>" />
      </Case>
      <Tiles />
    </>
  );
}
