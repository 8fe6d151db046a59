import { coachedByName, displayName } from "./coach-client";

test("clients to choose from stand by name as the language orders them, without those who wait or have left", () => {
  const clients = [
    { name: "Zeno" },
    { name: "Öykü" },
    { username: "anna" },
    { name: "Ruben", assignmentStatus: "inactive" },
    { name: "Paula", assignmentStatus: "paused" },
    { name: "Zeynep", assignmentStatus: "pending" },
  ];
  expect(coachedByName(clients, "de").map(displayName)).toEqual(["anna", "Öykü", "Paula", "Zeno"]);
});
