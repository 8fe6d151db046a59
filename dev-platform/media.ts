import { randomUUID } from "node:crypto";
import { refuse } from "./app";
import { type Motif, pictureOf } from "./demo/figures";
import type { Row, Store } from "./store";

/** Demo pictures are drawn on request, so that the platform starts faster. */
type Picture = Row & { type: string; base64: string; motif?: Motif };

/** Uploaded pictures. Image views send no session, so pictures are served outside "/api", under unguessable names. */
export function createMedia(store: Store) {
  const pictures = store.table<Picture>("pictures");

  return {
    /** Stores a picture, sent as a data URL or plain Base64, and returns its path. */
    keep: (imageBase64: string): string => {
      const [, type = "image/jpeg", base64 = imageBase64] =
        /^data:(image\/[a-z+]+);base64,(.*)$/s.exec(imageBase64) ?? [];
      if (!/^[A-Za-z0-9+/=\s]+$/.test(base64)) refuse(400, "The picture can't be read", "INVALID_IMAGE");
      return `/media/${pictures.put({ id: randomUUID(), type, base64 }).id}`;
    },
    /** Keeps a demo picture, to be drawn on request. */
    keepMotif: (motif: Motif): string =>
      `/media/${pictures.put({ id: randomUUID(), type: "image/png", base64: "", motif }).id}`,
    forget: (url: string | null | undefined): void => {
      if (url) pictures.remove(url.replace("/media/", ""));
    },
    answer: (path: string): Response => {
      const picture = pictures.get(path.replace("/media/", ""));
      if (!picture) return new Response("Not found", { status: 404 });
      const { base64, motif } = picture;
      const bytes = motif ? pictureOf(motif) : Buffer.from(base64, "base64");
      return new Response(new Uint8Array(bytes), {
        headers: { "Content-Type": picture.type, "Cache-Control": "private, max-age=86400" },
      });
    },
  };
}
