import { useState } from "react";
import { View } from "react-native";
import { Button } from "../Button";
import { BrandLockup } from "../brand/BrandLockup";
import { BrandMark } from "../brand/BrandMark";
import type { BrandTone } from "../brand/brand-tones";
import { OfflineStartScreen } from "../brand/OfflineStartScreen";
import { SplashView } from "../brand/SplashView";
import { cn } from "../cn";
import { Case, useCalls } from "./Case";

const TONES: BrandTone[] = ["brand", "mono", "on-brand"];

function Splash() {
  const calls = useCalls();
  const [round, setRound] = useState(0);
  return (
    <Case name="splash">
      <View className="h-320">
        <SplashView key={round} onMount={calls("onMount")} onAnimationEnd={calls("onAnimationEnd")} />
      </View>
      <Button onPress={() => setRound(round + 1)}>Again</Button>
    </Case>
  );
}

export default function BrandBench() {
  const calls = useCalls();
  return (
    <>
      <Case name="mark" className="flex-row items-center gap-12">
        {[10, 24, 56, 120].map((size) => (
          <BrandMark key={size} size={size} />
        ))}
      </Case>
      {TONES.map((tone) => (
        <Case key={tone} name={tone} className={cn("gap-12 p-12", tone === "on-brand" && "bg-brand")}>
          <BrandLockup tone={tone} />
        </Case>
      ))}
      <Case name="stacked">
        <BrandLockup layout="stacked" markSize={88} />
      </Case>
      <Splash />
      <Case name="offline start" className="h-480">
        <OfflineStartScreen onRetry={calls("onRetry")} />
      </Case>
    </>
  );
}
