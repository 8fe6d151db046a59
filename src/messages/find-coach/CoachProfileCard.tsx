import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { coachLanguageLabel, coachPhotosFor, profileEntries, specialtyLabel } from "@/domain/coach-profile";
import { lookUp } from "@/domain/look-up";
import type { CoachProfile } from "@/domain/records";
import { useI18n } from "@/i18n/provider";
import { Chip } from "@/ui/forms/Chip";
import { Icon } from "@/ui/Icon";
import { AppImage } from "@/ui/images/AppImage";
import { PhotoViewer } from "@/ui/images/PhotoViewer";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { CoachHeadline } from "./CoachHeadline";
import { PhotoPager } from "./PhotoPager";

export interface CoachProfileCardProps {
  coach: CoachProfile;
  /** The whole profile, or a card that fills its place in the deck. */
  variant?: "full" | "deck";
}

const DECK_SPECIALTIES = 3;

function ChipRow({ labels }: { labels: readonly string[] }) {
  return (
    <View className="flex-row flex-wrap gap-8">
      {labels.map((label) => (
        <Chip key={label} label={label} />
      ))}
    </View>
  );
}

function DetailSection({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View className="gap-8">
      <Text variant="h3" accessibilityRole="header">
        {title}
      </Text>
      {children}
    </View>
  );
}

interface CertificateRowProps {
  name: string;
  picture?: string;
  onOpen: (picture: string) => void;
}

function CertificateRow({ name, picture, onOpen }: CertificateRowProps) {
  return (
    <Pressable
      pressScale="none"
      accessibilityLabel={name}
      disabled={!picture}
      onPress={() => picture && onOpen(picture)}
      className="min-h-44 flex-row items-center gap-10 opacity-100"
    >
      <Icon n="ph-seal-check" s={20} className="text-brand-text" />
      <Text className="min-w-0 flex-1">{name}</Text>
      {picture ? <AppImage src={picture} width={44} className="rounded-8" /> : null}
    </Pressable>
  );
}

function DeckCard({ coach }: { coach: CoachProfile }) {
  const { t } = useI18n();
  const specialties = profileEntries(coach.coachSpecialties).slice(0, DECK_SPECIALTIES);
  return (
    <View className="flex-1 overflow-hidden rounded-28 bg-surface">
      <PhotoPager coach={coach} height={420} still />
      <View className="gap-12 p-16">
        <CoachHeadline coach={coach} />
        {specialties.length > 0 ? (
          <ChipRow labels={specialties.map((key) => specialtyLabel(t, key))} />
        ) : null}
      </View>
    </View>
  );
}

function FullProfile({ coach }: { coach: CoachProfile }) {
  const { t } = useI18n();
  const [picture, setPicture] = useState<string | null>(null);
  const specialties = profileEntries(coach.coachSpecialties);
  const languages = profileEntries(coach.coachLanguages);
  const certificates = profileEntries(coach.coachCertifications);
  return (
    <View className="gap-20">
      <PhotoPager
        coach={coach}
        height={coachPhotosFor(coach).length > 0 ? 380 : 240}
        roundedClassName="rounded-24"
      />
      <CoachHeadline coach={coach} />
      {coach.coachBio ? (
        <DetailSection title={t("coachProfile.about")}>
          <Text className="text-15 leading-22">{coach.coachBio}</Text>
        </DetailSection>
      ) : null}
      {specialties.length > 0 ? (
        <DetailSection title={t("coachProfile.specialties")}>
          <ChipRow labels={specialties.map((key) => specialtyLabel(t, key))} />
        </DetailSection>
      ) : null}
      {languages.length > 0 ? (
        <DetailSection title={t("coachProfile.languages")}>
          <ChipRow labels={languages.map((code) => coachLanguageLabel(t, code))} />
        </DetailSection>
      ) : null}
      {certificates.length > 0 ? (
        <DetailSection title={t("coachProfile.certificates")}>
          {certificates.map((name) => (
            <CertificateRow
              key={name}
              name={name}
              picture={lookUp(coach.coachCertificationImages, name)}
              onOpen={setPicture}
            />
          ))}
        </DetailSection>
      ) : null}
      <PhotoViewer url={picture} onClose={() => setPicture(null)} />
    </View>
  );
}

/** A coach's profile, as clients see it who are looking for a coach. */
export function CoachProfileCard({ coach, variant = "full" }: CoachProfileCardProps) {
  return variant === "deck" ? <DeckCard coach={coach} /> : <FullProfile coach={coach} />;
}
