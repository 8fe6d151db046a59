import { abortSpeech, type SpeechListener, startSpeech, stopSpeech } from "./speech";

const mockHeard = new Map<string, (event: unknown) => void>();
const mockRecognizer = { start: jest.fn(), stop: jest.fn(), abort: jest.fn() };
jest.mock("expo-speech-recognition", () => ({
  ExpoSpeechRecognitionModule: {
    start: (options: unknown) => mockRecognizer.start(options),
    stop: () => mockRecognizer.stop(),
    abort: () => mockRecognizer.abort(),
    addListener: (name: string, listener: (event: unknown) => void) => mockHeard.set(name, listener),
  },
}));

const said = (transcript: string) => mockHeard.get("result")?.({ results: [{ transcript }] });
const ends = () => mockHeard.get("end")?.(null);
const field = (): jest.Mocked<SpeechListener> => ({
  onText: jest.fn(),
  onFailure: jest.fn(),
  onEnd: jest.fn(),
});

test("only the current listener gets the words, even while the recognizer is still ending for the former one", () => {
  const [note, meal] = [field(), field()];
  startSpeech("de-DE", note);
  said("zwei Eier");
  startSpeech("ar-SA", meal);
  expect(note.onEnd).toHaveBeenCalledTimes(1);
  // The recognizer delivers its last result, and then starts for the next listener.
  said("zwei Eier und Reis");
  expect(mockRecognizer.start).toHaveBeenCalledTimes(1);
  ends();
  expect(mockRecognizer.start).toHaveBeenLastCalledWith(expect.objectContaining({ lang: "ar-SA" }));
  said("بيضة");
  expect(note.onText.mock.calls).toEqual([["zwei Eier"]]);
  expect(meal.onText.mock.calls).toEqual([["بيضة"]]);
  stopSpeech(meal);
  said("بيضتان");
  ends();
  expect(meal.onText).toHaveBeenCalledTimes(2);
  expect(meal.onEnd).toHaveBeenCalledTimes(1);
});

test("a listener gets no words after `abortSpeech`", () => {
  const note = field();
  startSpeech("en-US", note);
  abortSpeech(note);
  said("rice");
  ends();
  expect(note.onText).not.toHaveBeenCalled();
  expect(note.onEnd).toHaveBeenCalledTimes(1);
});
