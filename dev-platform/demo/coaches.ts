import type { CoachProfile } from "@/domain/records";
import type { Platform } from "../app";
import { createMedia } from "../media";
import { coachProfilesOf } from "../resources/coaches";
import { DEMO_PASSWORD } from "./accounts";
import { momentBefore } from "./calendar";
import { type Colour, drawnPicture } from "./picture";

interface ListedCoach {
  id: string;
  name: string;
  photos: number;
  profile: Omit<CoachProfile, "id" | "name" | "image">;
}

/** The coaches of the public directory. One tells nothing but a name. */
const LISTED: ListedCoach[] = [
  {
    id: "user-sara",
    name: "Sara Lindt",
    photos: 3,
    profile: {
      coachBio:
        "Strength without hurry. I plan around your week, watch your technique on film and answer on the same day.",
      coachBrandName: "Lindt Strength",
      coachBrandTagline: "Strong for the long run",
      coachSpecialties: ["strength", "powerlifting", "mobility", "prenatal"],
      coachLanguages: ["en", "de"],
      coachCertifications: ["NSCA-CSCS", "Precision Nutrition L1", "First aid"],
      coachLocation: "Vienna",
      coachSessionMode: "hybrid",
      coachPricePerSession: 60,
      coachExperience: 10,
      coachRating: 4.85,
    },
  },
  {
    id: "coach-amira",
    name: "أميرة الشمري",
    photos: 2,
    profile: {
      coachBio: "أساعدك على بناء عادات صحية تدوم، خطوة بخطوة.",
      coachSpecialties: ["weightLoss", "nutrition", "functional"],
      coachLanguages: ["ar", "en"],
      coachCertifications: ["ACE-CPT"],
      coachLocation: "دبي",
      coachPricePerSession: 45,
      coachRating: 4.7,
    },
  },
  {
    id: "coach-maximilian",
    name: "Maximilian-Alexander von Hohenstein-Wittelsbach",
    photos: 1,
    profile: {
      coachBio: "Triathlon from the first kilometre to the long distance.",
      coachSpecialties: ["triathlon", "running", "cycling", "swimming", "Open water"],
      coachLanguages: ["de", "en", "fr"],
      coachCertifications: ["ACSM-CPT"],
      coachLocation: "Garmisch-Partenkirchen, Upper Bavaria, Germany",
      coachPricePerSession: 87.5,
      coachRating: 4.25,
    },
  },
  { id: "coach-lu", name: "Lu Wen", photos: 0, profile: {} },
  {
    id: "coach-elena",
    name: "Elena Petrova",
    photos: 2,
    profile: {
      coachBio: "Yoga and Pilates for people who sit all day.",
      coachSpecialties: ["yoga", "pilates", "mobility"],
      coachLanguages: ["ru", "en"],
      coachLocation: "Berlin",
      coachPricePerSession: 0,
      coachRating: 5,
    },
  },
  {
    id: "coach-kwame",
    name: "Kwame Mensah",
    photos: 1,
    profile: {
      coachBio: "Boxing basics, footwork first.",
      coachSpecialties: ["boxing", "martialArts"],
      coachLanguages: ["en"],
      coachLocation: "Hamburg",
      coachPricePerSession: 40,
      coachRating: 0,
    },
  },
  ...["Giulia Conti", "Deniz Kaya", "Pierre Laurent", "Hannah Weiss", "Marta Ruiz"].map(
    (name, index): ListedCoach => ({
      id: `coach-${name.split(" ")[0]?.toLowerCase()}`,
      name,
      photos: 1 + (index % 2),
      profile: {
        coachBio: "Small steps, every week. Tell me what you enjoy, and we begin there.",
        coachSpecialties: [["calisthenics", "functional"], ["bodybuilding"], ["crossfit", "strength"]][
          index % 3
        ],
        coachLanguages: [["it", "tr", "fr", "de", "es"][index] ?? "en", "en"],
        coachLocation: ["Rome", "Istanbul", "Lyon", "Graz", "Seville"][index],
        coachPricePerSession: 30 + index * 5,
        coachRating: 4 + index / 5,
      },
    }),
  ),
  ...["Owen Clarke", "Nadia Rahimi", "Felix Brandt", "Yara Haddad"].map(
    (name, index): ListedCoach => ({
      id: `coach-${name.split(" ")[0]?.toLowerCase()}`,
      name,
      photos: index % 2,
      profile: {
        coachSpecialties: [
          ["seniors", "rehabilitation"],
          ["youth", "football"],
        ][index % 2],
        coachLanguages: ["en"],
        coachPricePerSession: 35,
      },
    }),
  ),
];

/** A sheet of paper with a seal. */
const certificatePicture = (): string => {
  const ink: Colour = [120, 120, 130];
  const picture = drawnPicture({
    wall: [250, 248, 240],
    lines: [
      ...[24, 36, 48].map((y) => ({ from: [20, y], to: [80, y], width: 2, colour: ink }) as const),
      { from: [72, 76], to: [72, 76], width: 9, colour: [216, 48, 54] },
    ],
  });
  return `data:image/png;base64,${picture.toString("base64")}`;
};

const GALLERY = ["portrait", "training", "gym"] as const;

export async function fillCoaches({ store, accounts }: Pick<Platform, "store" | "accounts">): Promise<void> {
  const media = createMedia(store);
  const profiles = coachProfilesOf(store);
  const certificate = certificatePicture();
  for (const { id, name, photos, profile } of LISTED) {
    const known = accounts.get(id);
    if (!known)
      await accounts.add({
        id,
        name,
        email: `${id}@example.com`,
        password: DEMO_PASSWORD,
        createdAt: momentBefore(200, 9),
        person: { role: "coach", onboardingCompleted: true },
      });
    const coachGallery = GALLERY.slice(0, photos).map((kind) => media.keepMotif({ personId: id, kind }));
    const [first] = profile.coachCertifications ?? [];
    profiles.put({
      ...profile,
      id,
      coachGallery,
      coachCertificationImages: first ? { [first]: media.keep(certificate) } : {},
      coachIsVisible: true,
      isGlobalCoach: true,
    });
  }
}
