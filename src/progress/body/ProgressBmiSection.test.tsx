import { fireEvent, render, screen } from "@testing-library/react-native";
import { InApp } from "../../../test/InApp";
import { ProgressBmiSection } from "./ProgressBmiSection";

jest.mock("@/hooks/nutrition/nutrition", () => ({
  useNutritionProfile: () => ({
    data: { weightKg: 80, heightCm: 180, ageYears: 30, gender: "male" },
    isPending: false,
  }),
  useUpsertNutritionProfile: () => ({ mutate: jest.fn(), isPending: false }),
}));

test("emptying the body fat doesn't bring the estimate back while somebody types", () => {
  render(<ProgressBmiSection />, { wrapper: InApp });
  const field = screen.getByLabelText("Body fat");
  const estimate = field.props.value;
  expect(Number(estimate)).toBeGreaterThan(0);
  fireEvent(field, "focus");
  expect(field.props.value).toBe(estimate);
  fireEvent.changeText(field, "");
  expect(field.props.value).toBe("");
  fireEvent(field, "blur");
  expect(field.props.value).toBe(estimate);
});
