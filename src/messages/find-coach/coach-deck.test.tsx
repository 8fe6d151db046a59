import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { useState } from "react";
import { Text } from "react-native";
import { GestureDetector } from "react-native-gesture-handler";
import { fireGestureHandler } from "react-native-gesture-handler/jest-utils";
import type { CoachProfile } from "@/domain/records";
import { I18nProvider } from "@/i18n/provider";
import { CoachProfileCard } from "./CoachProfileCard";
import { CoachSwipeDeck } from "./CoachSwipeDeck";

jest.unmock("@/ui/use-pointer-events-once-seen");
afterEach(() => jest.useRealTimers());

const COACHES: CoachProfile[] = ["Ada", "Ben", "Cleo"].map((name) => ({ id: name, name }));

/** A deck that removes coaches once they are liked or skipped, and lists its callbacks in `said`. */
function Deck({ coaches, said }: { coaches: CoachProfile[]; said: string[] }) {
  const [left, setLeft] = useState(coaches);
  const judge = (word: string) => (coach: CoachProfile) => {
    said.push(`${word} ${coach.name}`);
    setLeft((before) => before.filter((other) => other !== coach));
  };
  return (
    <CoachSwipeDeck
      coaches={left}
      onLike={judge("like")}
      onSkip={judge("skip")}
      onOpen={({ name }) => said.push(`open ${name}`)}
      emptyContent={<Text>Nobody is left</Text>}
    />
  );
}

function showDeck(coaches = COACHES) {
  const said: string[] = [];
  render(<Deck coaches={coaches} said={said} />, { wrapper: I18nProvider });
  return said;
}

const gesturesOf = () => screen.UNSAFE_getByType(GestureDetector).props.gesture.toGestureArray();
const drag = (translationX: number) =>
  act(async () =>
    fireGestureHandler(gesturesOf()[0], [
      { translationX: 0, translationY: 0 },
      { translationX, translationY: 200 },
    ]),
  );

test("a card dragged far enough is liked or skipped by its side, one released earlier returns", async () => {
  const said = showDeck();
  await drag(119);
  await drag(-119);
  await drag(120);
  await waitFor(() => expect(said).toEqual(["like Ada"]));
  await drag(-120);
  await waitFor(() => expect(said).toEqual(["like Ada", "skip Ben"]));
});

test("while a card flies out, a swipe doesn't change its result, and “Details” opens the next coach", async () => {
  const said = showDeck();
  await drag(120);
  fireEvent.press(screen.getByLabelText("Details"));
  await drag(-120);
  await waitFor(() => expect(said).toEqual(["open Ben", "like Ada"]));
});

test("a double tap on what has led to the deck opens no coach, a later tap does", async () => {
  // The tap itself is reported in a microtask.
  jest.useFakeTimers({ doNotFake: ["queueMicrotask"] });
  const said = showDeck();
  const tap = () => act(async () => fireGestureHandler(gesturesOf()[1], [{ x: 9, y: 9 }]));
  await tap();
  expect(said).toEqual([]);
  act(() => jest.advanceTimersByTime(500));
  await tap();
  expect(said).toEqual(["open Ada"]);
});

test("the buttons like and skip as a swipe does, until the deck is empty", async () => {
  const said = showDeck(COACHES.slice(0, 2));
  fireEvent.press(screen.getByLabelText("Details"));
  fireEvent.press(screen.getByLabelText("Skip"));
  await waitFor(() => expect(said).toEqual(["open Ada", "skip Ada"]));
  fireEvent.press(screen.getByLabelText("Like"));
  await screen.findByText("Nobody is left");
  expect(said).toEqual(["open Ada", "skip Ada", "like Ben"]);
  expect(screen.queryByLabelText("Like")).toBeNull();
});

test("a profile shows a price of 0, but no rating of 0", () => {
  const show = (coach: CoachProfile, variant?: "deck") =>
    render(<CoachProfileCard coach={{ name: "Ada", ...coach }} variant={variant} />, {
      wrapper: I18nProvider,
    });
  const coachSpecialties = ["strength", "yoga", "boxing", "Climbing"];

  show({ coachPricePerSession: 0, coachRating: 0 });
  expect(screen.getByText("€0 per session")).toBeTruthy();
  expect(screen.queryByText("0.0")).toBeNull();
  show({ coachRating: "4.25", coachSpecialties });
  expect(screen.getByText("4.3")).toBeTruthy();
  expect(screen.queryByText(/per session/)).toBeNull();
  expect(screen.getByText("Climbing")).toBeTruthy();
  show({ coachSpecialties }, "deck");
  expect(screen.getByText("Boxing")).toBeTruthy();
  expect(screen.queryByText("Climbing")).toBeNull();
});
