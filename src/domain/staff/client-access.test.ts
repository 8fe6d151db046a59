import { accessTo } from "./client-access";
import type { CoachClient } from "./records";

const SARA = { id: "sara", companyId: "c1" };
const MIA: CoachClient = { id: "mia", name: "Mia", assignmentId: "a1" };
const CARE = ["overview", "training", "nutrition", "supplements", "progress", "permissions", "settings"];
const DAYS = ["seesDays", "changesDays"];
const RECORD = ["canEdit", "canRemove"];

interface Case {
  client?: CoachClient;
  isFormer?: boolean;
  viewer?: Partial<Parameters<typeof accessTo>[2]>;
  status?: string;
  pages: string[];
  may: string[];
}

const company = { workspace: "company", hasChat: true } as const;
const ALL_OF_COACH = [...DAYS, "changesBills", "canMessage", "canFollowUp", "canInvite", ...RECORD];

test.each<[string, Case]>([
  ["a coached client", { pages: CARE, may: ALL_OF_COACH }],
  [
    "one whose coaching pauses",
    { client: { assignmentStatus: "paused" }, status: "paused", pages: CARE, may: ALL_OF_COACH },
  ],
  [
    "one who waits",
    {
      client: { assignmentStatus: "pending" },
      status: "pending",
      pages: ["settings"],
      may: ["changesBills", ...RECORD],
    },
  ],
  [
    "one who has left the coach, with an old chat and bills",
    {
      client: { assignmentStatus: "inactive" },
      viewer: { hasChat: true, hasBills: true },
      status: "inactive",
      pages: ["settings", "bills"],
      may: ["canMessage"],
    },
  ],
  [
    "a client of whom only the id is known, before the viewer is",
    {
      client: { name: undefined, assignmentId: undefined },
      viewer: { me: null },
      pages: CARE,
      may: [...DAYS, "changesBills", "canMessage"],
    },
  ],
  [
    "the company's client, whose coach hasn't accepted yet",
    {
      client: { assignmentStatus: "pending" },
      viewer: company,
      status: "pending",
      pages: [...CARE, "messages"],
      may: [...DAYS, "changesBills", "canMessage", ...RECORD],
    },
  ],
  [
    "one who has left the company",
    {
      isFormer: true,
      viewer: { ...company, hasBills: true },
      status: "inactive",
      pages: ["overview", "progress", "bills"],
      may: ["seesDays"],
    },
  ],
])("%s", (_, { client, isFormer = false, viewer, status = "active", pages, may }) => {
  const access = accessTo({ ...MIA, ...client }, isFormer, {
    me: SARA,
    workspace: "coach",
    hasChat: false,
    hasBills: false,
    ...viewer,
  });
  const allowed = Object.entries(access).flatMap(([name, is]) => (is === true ? [name] : []));
  expect({ status: access.status, pages: access.pages, may: allowed }).toEqual({ status, pages, may });
});
