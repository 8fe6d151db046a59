/** The listener returns whether it has used the letter, which stops the event. */
export type ListenForLetters = (listener: (letter: string) => boolean) => () => void;

/** Android reports keys only to a field with the focus. */
export const onTypedLetter: ListenForLetters = () => () => undefined;
