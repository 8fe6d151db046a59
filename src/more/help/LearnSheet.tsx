import { useState } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { absoluteApiUrl } from "@/platform/server-origin";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { GuideSteps } from "./GuideSteps";
import { GuideVideo } from "./GuideVideo";
import { LEARN_GUIDES, type LearnGuide } from "./learn-guides";

interface LearnSheetProps {
  open: boolean;
  onClose: () => void;
}

interface GuideProps {
  guide: LearnGuide;
  expanded: boolean;
  onPress: () => void;
}

function Guide({ guide, expanded, onPress }: GuideProps) {
  const { t } = useI18n();
  const texts = `app.more.guides.${guide.id}` as const;
  return (
    <View className="overflow-hidden rounded-16 bg-surface-2">
      <Pressable
        pressScale="none"
        aria-expanded={expanded}
        onPress={onPress}
        className="min-h-56 flex-row items-center gap-12 p-12 -outline-offset-2 active:bg-m-action"
      >
        <View className="size-36 items-center justify-center rounded-full bg-brand-tint">
          <Icon
            n={guide.type === "video" ? "ph-play-circle" : "ph-bookmark-simple"}
            s={20}
            className="text-brand-text"
          />
        </View>
        <View className="min-w-0 flex-1 gap-2">
          <Text className="font-medium text-15">{t(`${texts}.title`)}</Text>
          <Text tone="secondary" className="text-13">
            {t(`${texts}.duration`)}
          </Text>
        </View>
        <Icon n={expanded ? "ph-caret-up" : "ph-caret-down"} s={16} className="text-chevron" />
      </Pressable>
      {expanded ? (
        <View className="px-12 pb-16">
          {guide.type === "video" ? (
            <GuideVideo
              source={absoluteApiUrl(guide.src)}
              accessibilityLabel={t(`app.more.guides.${guide.id}.videoLabel`)}
            />
          ) : (
            <GuideSteps texts={texts} count={guide.stepCount} />
          )}
        </View>
      ) : null}
    </View>
  );
}

/** Short videos and articles that show how to use the app. One is open at a time. */
export function LearnSheet({ open, onClose }: LearnSheetProps) {
  const { t } = useI18n();
  const [openId, setOpenId] = useState<LearnGuide["id"] | null>(null);
  return (
    <Sheet open={open} onClose={onClose} tall>
      <SheetHead title={t("app.more.learn")} onClose={onClose} />
      <View className="gap-8 pb-16">
        {LEARN_GUIDES.map((guide) => (
          <Guide
            key={guide.id}
            guide={guide}
            expanded={guide.id === openId}
            onPress={() => setOpenId(guide.id === openId ? null : guide.id)}
          />
        ))}
      </View>
    </Sheet>
  );
}
