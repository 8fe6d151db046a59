import { useState } from "react";
import { Button } from "../Button";
import { PhotoViewer } from "../images/PhotoViewer";
import { UserAvatar } from "../UserAvatar";
import { Case, useCalls } from "./Case";

const PICTURE = `data:image/svg+xml,${encodeURIComponent(
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 60"><rect width="40" height="60" fill="#378ADD"/><circle cx="20" cy="22" r="10" fill="#fff"/></svg>`,
)}`;

function Viewer() {
  const calls = useCalls();
  const [url, setUrl] = useState("");
  return (
    <Case name="photo viewer" className="flex-row gap-12">
      <Button onPress={() => setUrl(PICTURE)}>Open photo</Button>
      <Button onPress={() => setUrl("no picture")}>Open nothing</Button>
      <PhotoViewer
        url={url}
        onClose={() => {
          calls("onClose")();
          setUrl("");
        }}
      />
    </Case>
  );
}

export default function AvatarsBench() {
  return (
    <>
      <Case name="initials" className="flex-row flex-wrap items-center gap-12">
        {[24, 32, 42, 48, 64, 120].map((size) => (
          <UserAvatar key={size} name="Coached Client" size={size} />
        ))}
        <UserAvatar name="سارة علي" size={64} />
        <UserAvatar name="🦁 Leo" size={42} />
        <UserAvatar size={42} />
      </Case>
      <Case name="picture" className="flex-row items-center gap-12">
        <UserAvatar name="Sam" imageUrl={PICTURE} size={42} />
        <UserAvatar name="Sam" imageUrl={PICTURE} size={96} />
        <UserAvatar name="Broken Picture" imageUrl="data:image/png;base64,AAAA" size={64} />
      </Case>
      <Viewer />
    </>
  );
}
