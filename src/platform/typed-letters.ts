/** The listener says whether it makes use of the letter; nobody else hears of it then. */
export type ListenForLetters = (listener: (letter: string) => boolean) => () => void;

/** Android tells an app of keys only where something is typed into a field. */
export const onTypedLetter: ListenForLetters = () => () => undefined;
