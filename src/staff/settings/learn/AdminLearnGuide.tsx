import { useState } from "react";
import { View } from "react-native";
import { LazyScreen, lazyPart } from "@/frame/lazy";
import { useI18n } from "@/i18n/provider";
import { textOr } from "@/i18n/translate";
import { absoluteApiUrl } from "@/platform/server-origin";
import { Paper } from "@/ui/Paper";
import { Text } from "@/ui/Text";
import { GuideBadge } from "./GuideBadge";
import { type LearnStep, stepsOf } from "./learn-steps";
import type { LearnTopic } from "./learn-topics";
import { type Lightbox, ScreenshotLightbox } from "./ScreenshotLightbox";
import { TopicBlock } from "./TopicBlock";

export interface AdminLearnGuideProps {
  /** The prefix of the guide's text keys. */
  messagePrefix: string;
  topics: readonly LearnTopic[];
  /** Path of a video on the server. */
  videoSrc?: string;
  /** Folder on the server with screenshots of the steps. */
  screenshotBase?: string;
}

const film = lazyPart(async () => (await import("./GuideVideo")).GuideVideo);

const CARD = "overflow-hidden border border-m-divider";

/** A tour of the workspace: topics that open to numbered steps, one at a time. */
export function AdminLearnGuide({ messagePrefix, topics, videoSrc, screenshotBase }: AdminLearnGuideProps) {
  const { t } = useI18n();
  const [openId, setOpenId] = useState<string | null>(null);
  const [lightbox, setLightbox] = useState<Lightbox | null>(null);
  const [missing, setMissing] = useState<ReadonlySet<string>>(new Set());
  const intro = textOr(t, `${messagePrefix}.intro`, "");

  const show = (steps: readonly LearnStep[], step: LearnStep) => {
    const pictured = steps.filter(({ screenshotUrl }) => screenshotUrl);
    setLightbox({ steps: pictured, index: pictured.indexOf(step) });
  };
  return (
    <>
      <Text tone="secondary" className="text-14">
        {intro}
      </Text>
      {videoSrc ? (
        <Video
          source={absoluteApiUrl(videoSrc)}
          title={textOr(t, `${messagePrefix}.videoTitle`, intro)}
          duration={textOr(t, `${messagePrefix}.videoDuration`, "")}
          label={textOr(t, `${messagePrefix}.videoLabel`, "")}
        />
      ) : null}
      <Paper className={CARD}>
        {topics.map((topic, index) => {
          const steps = stepsOf(t, topic, { messagePrefix, screenshotBase }).map((step) =>
            missing.has(step.screenshotUrl ?? "") ? { text: step.text } : step,
          );
          return (
            <TopicBlock
              key={topic.id}
              icon={topic.icon}
              title={textOr(t, `${messagePrefix}.topics.${topic.id}.title`, "")}
              hint={textOr(t, `${messagePrefix}.topics.${topic.id}.hint`, "")}
              steps={steps}
              isOpen={topic.id === openId}
              isLast={index === topics.length - 1}
              onToggle={() => setOpenId(topic.id === openId ? null : topic.id)}
              onOpenScreenshot={(step) => show(steps, step)}
              onScreenshotMissing={(url) => setMissing((before) => new Set(before).add(url))}
            />
          );
        })}
      </Paper>
      <ScreenshotLightbox lightbox={lightbox} onClose={() => setLightbox(null)} />
    </>
  );
}

interface VideoProps {
  source: string;
  title: string;
  duration: string;
  label: string;
}

const Video = ({ source, title, duration, label }: VideoProps) => (
  <Paper className={`${CARD} gap-12 p-16`}>
    <View className="flex-row items-center gap-12">
      <GuideBadge icon="ph-play-circle" />
      <View className="min-w-0 flex-1 gap-2">
        <Text className="font-semibold text-15">{title}</Text>
        <Text tone="secondary" className="text-13">
          {duration}
        </Text>
      </View>
    </View>
    <LazyScreen part={film} props={{ source, accessibilityLabel: label || title }} />
  </Paper>
);
