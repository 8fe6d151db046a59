/** Ends when what was changed until now has been drawn. */
export const nextFrame = (): Promise<void> =>
  new Promise((drawn) => {
    // The first call comes just before the drawing; a page in the background isn't drawn at all.
    const late = setTimeout(drawn, 200);
    requestAnimationFrame(() =>
      setTimeout(() => {
        clearTimeout(late);
        drawn();
      }),
    );
  });
