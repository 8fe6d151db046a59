/** A card outside the app, for example on the lock screen, that shows what is in progress in it. */
export interface LiveActivity<Content> {
  update(content: Content): Promise<unknown>;
  end(): Promise<unknown>;
}

export interface LiveActivityService<Content> {
  start(content: Content): Promise<LiveActivity<Content>>;
  /** All that are shown, also those of an earlier run of the app. */
  listed(): readonly LiveActivity<Content>[];
  /** Copies the app's logo to where cards can read it; returns its URL. */
  shareLogo(): Promise<string>;
  /** Listens to the buttons on the cards, until the returned function is called. */
  onPress(listener: (target: string | undefined) => void): () => void;
}

/** The system's service for such cards. Neither Android nor a browser has one. */
export const liveActivityService = <Content>(): LiveActivityService<Content> | null => null;
