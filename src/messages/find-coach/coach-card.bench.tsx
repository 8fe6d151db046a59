import { View } from "react-native";
import type { CoachProfile } from "@/domain/records";
import { Case } from "@/ui/workbench/Case";
import { CoachProfileCard } from "./CoachProfileCard";

const picture = (color: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40"><rect width="40" height="40" fill="${color}"/><circle cx="20" cy="14" r="6" fill="#fff"/><path d="M8 40a12 12 0 0 1 24 0" fill="#fff"/></svg>`,
  )}`;

const KNOWN: CoachProfile = {
  id: "sara",
  name: "Sara Lindqvist-Abdelrahman von Hohenstein",
  coachRating: 4.75,
  coachLocation: "Vienna, Austria",
  coachPricePerSession: 45,
  coachGallery: [picture("#378ADD"), "", picture("#2E9C6A"), picture("#E8A33D")],
  coachBio:
    "Eleven years on the platform and on the track. I plan around your week, not the other way round.",
  coachSpecialties: ["strength", "weightLoss", "mobility", "prenatal", "Climbing"],
  coachLanguages: ["en", "ar", "Wienerisch"],
  coachCertifications: ["NASM-CPT", "Precision Nutrition L1"],
  coachCertificationImages: { "NASM-CPT": picture("#555555") },
};

export default function CoachCardBench() {
  return (
    <>
      <Case name="full">
        <CoachProfileCard coach={KNOWN} />
      </Case>
      <Case name="deck">
        <View className="h-560">
          <CoachProfileCard coach={KNOWN} variant="deck" />
        </View>
      </Case>
      <Case name="deck, small phone">
        <View className="h-360">
          <CoachProfileCard coach={{ ...KNOWN, coachGallery: null }} variant="deck" />
        </View>
      </Case>
      <Case name="only a name">
        <CoachProfileCard coach={{ name: "نور الهاشمي", coachPricePerSession: 0 }} />
      </Case>
    </>
  );
}
