/** Resolves when all changes so far have been drawn. */
export const nextFrame = (): Promise<void> =>
  new Promise((drawn) => {
    // `requestAnimationFrame` calls back just before drawing, and never in a background page.
    const late = setTimeout(drawn, 200);
    requestAnimationFrame(() =>
      setTimeout(() => {
        clearTimeout(late);
        drawn();
      }),
    );
  });
