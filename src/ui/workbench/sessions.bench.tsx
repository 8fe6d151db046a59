import { SessionThumbnail } from "../SessionThumbnail";
import { TodaysPlanCard } from "../TodaysPlanCard";
import { Case, useCalls } from "./Case";

const PHOTO = "/exercises/filter/dumbel.png";
const BACK = "/exercises/filter/chip_back.svg";

export default function SessionsBench() {
  const calls = useCalls();
  const onPress = calls("onPress");
  return (
    <>
      <Case name="thumbnails" className="flex-row gap-8">
        <SessionThumbnail photo={PHOTO} icon={null} />
        <SessionThumbnail photo={null} icon={BACK} />
        <SessionThumbnail photo={null} icon={null} size={72} />
      </Case>
      <Case name="today">
        <TodaysPlanCard
          title="Push day"
          muscles="Chest · Shoulders +1"
          duration="~40 min"
          photo={null}
          icon={BACK}
          onPress={onPress}
        />
      </Case>
      <Case name="long">
        <TodaysPlanCard
          title="A day with a name that its owner wrote down at great length"
          muscles="Upper arms · Lower arms +4, and then some more"
          duration="~120 min"
          photo={PHOTO}
          icon={null}
          onPress={onPress}
        />
      </Case>
    </>
  );
}
