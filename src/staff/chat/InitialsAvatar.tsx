import { View } from "react-native";
import { clientInitials } from "@/domain/staff/client-texts";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/Text";

/** A client's avatar in chat lists and chat headers. */
export const InitialsAvatar = ({ name, size = 40 }: { name: string; size?: number }) => (
  <View
    className="items-center justify-center rounded-full bg-m-primary/10"
    style={{ width: size, height: size }}
  >
    <Text tone="inherit" className={cn("font-bold text-brand-text", size >= 40 ? "text-14" : "text-12")}>
      {clientInitials(name)}
    </Text>
  </View>
);
