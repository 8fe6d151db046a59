import type { Place } from "@/platform/screen/place-on-screen";

interface Surroundings {
  anchor?: Place | null;
  windowWidth: number;
  topInset: number;
  isRtl: boolean;
}

/** From the card to the edges of the window. */
export const CARD_MARGIN = 12;
const BESIDE_AVATAR = 12;
const FAR_PADDING = 16;
const AVATAR = { size: 42, top: 11, fromEnd: 20 };

/**
 * The card surrounds the avatar, so that its header is beside it, and grows out of it. Until the avatar has been
 * measured, it is assumed to be at the end of a page's header.
 */
export function dropGeometry({ anchor, windowWidth, topInset, isRtl }: Surroundings) {
  const size = anchor?.width ?? AVATAR.size;
  const top = anchor?.y ?? topInset + AVATAR.top;
  const fromEdge = windowWidth - AVATAR.fromEnd - size;
  const left = anchor?.x ?? (isRtl ? AVATAR.fromEnd : fromEdge);
  const start = isRtl ? windowWidth - left - size : left;
  const isLeading = start + size / 2 < windowWidth / 2;
  const toCardEdge = (isLeading ? start : windowWidth - start - size) - CARD_MARGIN;
  const cardTop = Math.max(topInset + 4, top - 10);
  const besideAvatar = toCardEdge + size + BESIDE_AVATAR;
  return {
    avatar: { size, top, start },
    cardTop,
    /** The avatar's middle, from the card's upper left corner. */
    origin: { x: left + size / 2 - CARD_MARGIN, y: top + size / 2 - cardTop },
    header: {
      isLeading,
      paddingTop: top - cardTop,
      minHeight: top - cardTop + size + 12,
      paddingStart: isLeading ? besideAvatar : FAR_PADDING,
      paddingEnd: isLeading ? FAR_PADDING : besideAvatar,
    },
  };
}
