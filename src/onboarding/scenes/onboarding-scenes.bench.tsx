import { Case } from "@/ui/workbench/Case";
import { MASCOT_POSES, type MascotPose, OnboardingScene } from "./OnboardingScene";

const TONES = { stand: "mint", wave: "green", cheer: "peach", flex: "lilac" } as const;
const PICTURES = ["/cardIcons/train.svg", "/cardIcons/day.svg", "/cardIcons/protein.svg"];

export default function OnboardingScenesBench() {
  return (
    <>
      <Case name="with pictures">
        <OnboardingScene tone="blue" mascotPose="cheer" iconSources={PICTURES} />
      </Case>
      {(Object.keys(MASCOT_POSES) as MascotPose[]).map((pose) => (
        <Case key={pose} name={pose}>
          <OnboardingScene compact tone={TONES[pose]} mascotPose={pose} />
        </Case>
      ))}
    </>
  );
}
