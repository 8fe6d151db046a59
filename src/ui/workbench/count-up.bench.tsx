import { useState } from "react";
import { View } from "react-native";
import { Button } from "../Button";
import { LinearProgress } from "../LinearProgress";
import { Num } from "../Num";
import { useCountUp, useCountUpProgress } from "../use-count-up";
import { Case } from "./Case";

function Figure({ value }: { value: number }) {
  return <Num size="xl">{useCountUp(value)}</Num>;
}

function Gauge() {
  return <LinearProgress value={useCountUpProgress(2000) * 100} />;
}

export default function CountUpBench() {
  const [value, setValue] = useState(1234);
  return (
    <>
      <Case name="figure">
        <Figure value={value} />
        <View className="flex-row gap-8">
          {[0, 1000, 98765].map((next) => (
            <Button key={next} size="small" onPress={() => setValue(next)}>
              {next}
            </Button>
          ))}
        </View>
      </Case>
      <Case name="gauge">
        <Gauge />
      </Case>
    </>
  );
}
