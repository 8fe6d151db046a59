import { isFormerCompanyClient } from "./company-client";

const LEFT = "2026-03-01T10:00:00Z";
const coachedIn = (companyId: string | null) => [{ coach: { id: "sara", companyId } }];

test.each([
  ["a client", false, { clientAssignments: [] }],
  ["one who left", true, { companyLeftAt: LEFT }],
  [
    "one who left for a coach elsewhere",
    true,
    { companyLeftAt: LEFT, clientAssignments: coachedIn("other") },
  ],
  ["one who came back", false, { companyLeftAt: LEFT, clientAssignments: coachedIn("northlight") }],
])("%s", (_name, isFormer, client) => {
  expect(isFormerCompanyClient(client, "northlight")).toBe(isFormer);
});
