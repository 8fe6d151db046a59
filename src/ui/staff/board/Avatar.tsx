import { View } from "react-native";
import { cn } from "../../cn";
import { AppImage } from "../../images/AppImage";
import { firstLettersOf } from "../../initials";
import { SizedText } from "../../SizedText";

export interface AvatarProps {
  /** A path on the server or a whole address. */
  uri?: string | null;
  name?: string | null;
  size?: number;
  /** May give another background. */
  className?: string;
  textClassName?: string;
}

/** A person's picture in a circle, or their initials. */
export function Avatar({ uri, name, size = 40, className, textClassName }: AvatarProps) {
  const initials = (
    <SizedText
      size={Math.round(size * 0.4)}
      weight={600}
      allowFontScaling={false}
      className={cn("text-white", textClassName)}
    >
      {firstLettersOf(name)}
    </SizedText>
  );
  return (
    <View
      className={cn("items-center justify-center overflow-hidden rounded-full bg-m-disabled", className)}
      style={{ width: size, height: size }}
    >
      {uri ? <AppImage src={uri} fill transition={150} fallback={initials} /> : initials}
    </View>
  );
}
