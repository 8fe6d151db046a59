import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import type { ReactElement } from "react";
import { api } from "@/data/server/api";
import { isLocked } from "../../test/is-locked";
import { withWorkspace } from "../../test/with-workspace";
import { ClientEditor } from "./coach/clients/ClientEditor";
import { ProfileCards } from "./coach/profile/ProfileCards";
import { CatalogueItemModal } from "./coach/supplements/CatalogueItemModal";
import { CompanyClientEditor } from "./company/clients/CompanyClientEditor";
import { CoachEditor as CompanyCoachEditor } from "./company/coaches/CoachEditor";
import { CompanyEditForm } from "./company/settings/CompanyEditForm";
import { CompanyThemeSection } from "./company/settings/CompanyThemeSection";
import { ExerciseEditor } from "./superadmin/library/exercises/ExerciseEditor";
import { FoodEditor } from "./superadmin/library/foods/FoodEditor";
import { RecipeEditor } from "./superadmin/library/recipes/RecipeEditor";
import { SupplementEditor } from "./superadmin/library/supplements/SupplementEditor";
import { CoachEditor } from "./superadmin/people/CoachEditor";
import { CompanyEditor } from "./superadmin/people/CompanyEditor";
import { UserEditor } from "./superadmin/people/UserEditor";

jest.mock("expo-router", () => ({ useIsFocused: () => true, useFocusEffect: () => undefined }));
jest.mock("@/data/server/auth-client", () => ({
  ...jest.requireActual("@/data/server/auth-client"),
  isNobodySignedIn: async () => false,
}));
afterEach(() => jest.restoreAllMocks());

/** One stored record for all forms: a field that is sent untouched is recognised by its old value. */
const STORED = {
  id: "1",
  name: "Old name",
  email: "old@example.com",
  phone: "111",
  address: "Old street",
  logoUrl: "https://example.com/old.png",
  role: "coach",
  bio: "Old bio",
  specialization: "soccer; Yoga",
  assignmentStatus: "paused",
  coach: { id: "old-coach", name: "Old coach" },
  company: { id: "old-company", name: "Old company" },
  coachBio: "Old bio",
  coachSessionMode: "hybrid" as const,
  coachPricePerSession: 60,
  accentColor: "#111111",
  accent2Color: "#222222",
  sessions: 4,
  price: 200,
  description: "Old description",
  title: "Old title",
  category: "old category",
  brand: "Old brand",
  brandName: "Old brand",
  bodyPart: "chest",
  status: "approved",
  servings: 2,
  calories: 100,
};

const nothing = () => undefined;
const sheet = { open: true, onClose: nothing };

/** By the form's file: what is typed into which field, and the only changes that may be sent. */
const EDITORS: Record<string, [editor: ReactElement, label: string, typed: string, sent: object]> = {
  "coach/clients/ClientEditor.tsx": [
    <ClientEditor key="" {...sheet} clientId="1" client={STORED} />,
    "Phone",
    "222",
    { phone: "222" },
  ],
  "company/clients/CompanyClientEditor.tsx": [
    <CompanyClientEditor key="" {...sheet} companyId="2" clientId="1" client={STORED} />,
    "Phone",
    "222",
    { phone: "222" },
  ],
  "coach/profile/ProfileCards.tsx": [
    <ProfileCards key="" onDone={nothing} />,
    "Price per session",
    "70",
    { coachPricePerSession: 70 },
  ],
  "coach/supplements/CatalogueItemModal.tsx": [
    <CatalogueItemModal key="" {...sheet} record={{ ...STORED, name: { en: "Old name" } }} />,
    "Brand",
    "New brand",
    { brand: "New brand", status: "approved" },
  ],
  "company/coaches/CoachEditor.tsx": [
    <CompanyCoachEditor key="" {...sheet} record={STORED} />,
    "Phone",
    "222",
    { phone: "222" },
  ],
  "company/settings/CompanyEditForm.tsx": [
    <CompanyEditForm key="" company={STORED} onCancel={nothing} onSaved={nothing} />,
    "Phone",
    "222",
    { phone: "222" },
  ],
  "company/settings/CompanyThemeSection.tsx": [
    <CompanyThemeSection key="" />,
    "Primary accent",
    "#333333",
    { accentColor: "#333333" },
  ],
  "superadmin/library/exercises/ExerciseEditor.tsx": [
    <ExerciseEditor key="" {...sheet} record={STORED} />,
    "Category",
    "new",
    { category: "new" },
  ],
  "superadmin/library/supplements/SupplementEditor.tsx": [
    <SupplementEditor key="" {...sheet} record={STORED} />,
    "Category",
    "new",
    { category: "new" },
  ],
  "superadmin/library/foods/SaFoodApproveDrawer.tsx": [
    <FoodEditor key="" {...sheet} record={STORED} />,
    "Category",
    "new",
    { category: "new" },
  ],
  "superadmin/library/recipes/RecipeEditor.tsx": [
    <RecipeEditor key="" {...sheet} record={STORED} />,
    "Servings",
    "3",
    { servings: 3 },
  ],
  "superadmin/people/CoachEditor.tsx": [
    <CoachEditor key="" {...sheet} record={STORED} />,
    "Phone",
    "222",
    { phone: "222" },
  ],
  "superadmin/people/CompanyEditor.tsx": [
    <CompanyEditor key="" {...sheet} record={STORED} />,
    "Phone",
    "222",
    { phone: "222" },
  ],
  "superadmin/people/UserEditor.tsx": [
    <UserEditor key="" {...sheet} record={STORED} />,
    "User",
    "New",
    { name: "New" },
  ],
};

/** What the server takes only as a whole. */
const WHOLE = [
  "bills/BillEditor.tsx",
  "coach/calendar/AppointmentEditor.tsx",
  "coach/calendar/hours/use-hours-form.ts",
  "coach/payments/BankDetailsEditor.tsx",
  "coach/payments/PackageEditor.tsx",
  "coach/supplements/SupplementTemplateDrawer.tsx",
  "company/settings/ClientNotice.tsx",
  "superadmin/ai/AiSettings.tsx",
];

test("each form over a record is tried here", () => {
  const files = readdirSync(__dirname, { recursive: true, encoding: "utf8" });
  const forms = files.filter(
    (file) =>
      /\.tsx?$/.test(file) && /use(Record|Page)Form[<(]/.test(readFileSync(join(__dirname, file), "utf8")),
  );
  expect([...Object.keys(EDITORS), ...WHOLE].sort()).toEqual(
    forms.filter((file) => !file.includes(".test.")).sort(),
  );
});

test.each(Object.entries(EDITORS))("%s sends only what was touched", async (_file, [editor, ...rest]) => {
  const [label, typed, sent] = rest;
  jest.spyOn(api, "get").mockResolvedValue({ data: STORED });
  const writes = (["put", "patch", "post"] as const).map((method) =>
    jest.spyOn(api, method).mockResolvedValue({}),
  );
  const bodies = () => writes.flatMap(({ mock }) => mock.calls.map(([, body]) => body));
  render(editor, withWorkspace());
  const [field = screen.root] = await screen.findAllByLabelText(label);
  const save = () => act(async () => void fireEvent.press(screen.getByRole("button", { name: "Save" })));
  await save();
  expect(bodies()).toEqual([]);
  fireEvent.changeText(field, typed);
  await save();
  await waitFor(() => expect(bodies()).toEqual([sent]));
});

// All but this one close when they have saved, and a later change would be lost.
const { "company/settings/CompanyThemeSection.tsx": _, ...CLOSING } = EDITORS;

test.each(Object.entries(CLOSING))("%s takes no changes while it saves", async (_file, [editor, ...rest]) => {
  const [label, typed] = rest;
  jest.spyOn(api, "get").mockResolvedValue({ data: STORED });
  let answer: () => void = nothing;
  const answered = new Promise<object>((resolve) => (answer = () => resolve({})));
  for (const method of ["put", "patch", "post"] as const) jest.spyOn(api, method).mockReturnValue(answered);
  render(editor, withWorkspace());
  const [field = screen.root] = await screen.findAllByLabelText(label);
  await waitFor(() => expect(isLocked(field)).toBe(false));
  fireEvent.changeText(field, typed);
  await act(async () => void fireEvent.press(screen.getByRole("button", { name: "Save" })));
  await waitFor(() => expect(isLocked(field)).toBe(true));
  await act(async () => answer());
  await waitFor(() => expect(isLocked(field)).toBe(false));
});
