import type { CurrentUser } from "../records";
import type { CLIENT_DETAIL_TABS } from "./client-texts";
import { isCoached, statusOf } from "./coach-client";
import type { CoachClient } from "./records";

export type ClientPage = (typeof CLIENT_DETAIL_TABS)[number];

interface Viewer {
  me: Pick<CurrentUser, "id" | "companyId"> | null;
  /** Whose workspace shows the client. */
  workspace: "coach" | "company";
  /** There is a chat to open: with the coach an old one, too. */
  hasChat: boolean;
  /** The client's bills are managed in this workspace. */
  hasBills: boolean;
}

/** What a viewer may see and change of a client. */
export interface ClientAccess {
  /** The status of the coaching, as it is displayed. */
  status: string;
  /** The pages that can be opened beside the home page. */
  pages: readonly ClientPage[];
  seesDays: boolean;
  /** Goals, photos and the like. */
  changesDays: boolean;
  changesBills: boolean;
  canMessage: boolean;
  canFollowUp: boolean;
  canInvite: boolean;
  canEdit: boolean;
  canRemove: boolean;
}

const OF_CLIENTS: readonly ClientPage[] = [
  "overview",
  "training",
  "nutrition",
  "supplements",
  "progress",
  "permissions",
  "settings",
];
/** For clients who wait for a coach or have left one: that coach sees and changes nothing else. */
const OF_UNCOACHED: readonly ClientPage[] = ["settings"];
/** For former clients: past data can still be viewed. */
const OF_FORMER_CLIENTS: readonly ClientPage[] = ["overview", "progress"];

/** Mirrors the server's permissions, since it refuses everything else. `isFormer`: the client has left the company. */
export function accessTo(client: CoachClient, isFormer: boolean, viewer: Viewer): ClientAccess {
  const { me, workspace, hasChat, hasBills } = viewer;
  const isCoach = workspace === "coach";
  const seesDays = !isCoach || isCoached(client);
  const isCoachs = isCoach && seesDays && !isFormer;
  const hasLeft = isFormer || (isCoach && statusOf(client) === "inactive");
  const hasMessages = !isCoach && hasChat && !isFormer;
  return {
    status: isFormer ? "inactive" : statusOf(client),
    pages: [
      ...(isFormer ? OF_FORMER_CLIENTS : seesDays ? OF_CLIENTS : OF_UNCOACHED),
      ...(hasBills ? (["bills"] as const) : []),
      ...(hasMessages ? (["messages"] as const) : []),
    ],
    seesDays,
    changesDays: seesDays && !isFormer,
    changesBills: !hasLeft,
    canMessage: Boolean(client.id) && !isFormer && (isCoachs || hasChat),
    canFollowUp: isCoachs && Boolean(client.assignmentId),
    canInvite: isCoachs && Boolean(me?.companyId),
    // Not before the client is loaded.
    canEdit: Boolean(client.name) && !hasLeft,
    canRemove: Boolean(me?.id && client.id) && !hasLeft,
  };
}
