import { act, render, screen } from "@testing-library/react-native";
import { Dimensions } from "react-native";
import { Text } from "./Text";

const usual = Dimensions.get("window");
const setLetters = (fontScale: number) => Dimensions.set({ window: { ...usual, fontScale } });
afterEach(() => act(() => setLetters(1)));

/** How many lines a text may take, and whether it shrinks to fit into them. */
const wayOf = (text: string | RegExp) => {
  const { numberOfLines, onTextLayout } = screen.getByText(text).props;
  return [numberOfLines, onTextLayout !== undefined];
};

test("with large letters a name has a second line, and a single word shrinks instead of being torn", () => {
  render(
    <>
      <Text numberOfLines={1}>Amelie Fontaine</Text>
      <Text numberOfLines={1}>€1,240</Text>
      <Text staysOneLine>Romanian deadlift</Text>
      <Text>Ernährungspläne</Text>
      <Text numberOfLines={3}>A longer note</Text>
      <Text>https://korvane.example/clients/amelie</Text>
      <Text numberOfLines={1} allowFontScaling={false}>
        A F
      </Text>
    </>,
  );
  const ways = () =>
    [
      "Amelie Fontaine",
      "€1,240",
      "Romanian deadlift",
      "Ernährungspläne",
      "A longer note",
      /^https/,
      "A F",
    ].map(wayOf);
  const same = [
    [3, false],
    [undefined, false],
    [1, false],
  ];
  expect(ways()).toEqual([[1, false], [1, false], [1, false], [undefined, false], ...same]);
  // As Android hands on 130 %: a little less than 1.3.
  act(() => setLetters(Math.fround(1.3)));
  expect(ways()).toEqual([[2, false], [1, true], [1, true], [1, true], ...same]);
});
