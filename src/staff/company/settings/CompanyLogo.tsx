import type { ReactNode } from "react";
import { View } from "react-native";
import { Icon } from "@/ui/Icon";
import { AppImage } from "@/ui/images/AppImage";

const SIDE = 88;

interface CompanyLogoProps {
  src: string | null | undefined;
  /** Shown beside the logo. */
  children: ReactNode;
}

export const CompanyLogo = ({ src, children }: CompanyLogoProps) => (
  <View className="flex-row items-start gap-14">
    <View
      className="items-center justify-center overflow-hidden rounded-12 border border-m-divider bg-m-action"
      style={{ width: SIDE, height: SIDE }}
    >
      {src?.trim() ? <AppImage src={src} fill /> : <Icon n="ph-buildings" s={28} className="text-m-muted" />}
    </View>
    <View className="min-w-0 flex-1 gap-8 self-center">{children}</View>
  </View>
);
