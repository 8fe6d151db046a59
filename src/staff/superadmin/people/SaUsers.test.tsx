import { render, screen } from "@testing-library/react-native";
import { superadmin } from "@/data/server/endpoints/superadmin";
import { InApp } from "../../../../test/InApp";
import { withCache } from "../../../../test/with-cache";
import { UserDeletion } from "./SaUsers";

test("the question before a coach's deletion shows the number of clients once that is loaded", async () => {
  let answer = (_: object) => {};
  jest.spyOn(superadmin, "coaches").mockReturnValue(new Promise((resolve) => (answer = resolve)));
  const { wrapper: Cache } = withCache();
  const sara = { id: "sara", name: "Sara Lindt", role: "coach" };
  render(
    <Cache>
      <InApp>
        <UserDeletion open onClose={() => undefined} record={sara} />
      </InApp>
    </Cache>,
  );
  await screen.findByText("Deletes plans, routines, sessions, and messages for this coach");
  expect(screen.queryByText(/Removes links/)).toBeNull();
  answer({ data: [{ ...sara, clientCount: 9 }], total: 1 });
  await screen.findByText("Removes links to 9 client(s)");
});
