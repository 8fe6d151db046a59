import { DEMO_ACCOUNTS, DEMO_PASSWORD } from "./demo/accounts";

// Wide windows show the app in a phone-sized frame, beside the demo accounts.

const STYLE = `
  :root { color-scheme: light dark; --quiet: light-dark(#625f5d, #a5a19f); --case: light-dark(#1c1b1b, #3b3938) }
  * { box-sizing: border-box }
  body { margin: 0; height: 100dvh; display: flex; justify-content: center; align-items: center; gap: min(56px, 3vw);
         background: light-dark(#eceae9, #151414); font: 15px/1.35 system-ui, sans-serif }
  iframe { flex: none; width: 428px; height: min(931px, 100dvh - 16px); border: 8px solid var(--case);
           border-radius: 40px; background: var(--case); box-shadow: 0 24px 60px #0004 }
  aside { width: 316px; max-height: 100dvh; overflow: auto; scrollbar-width: thin;
          scrollbar-color: #8886 transparent; padding: 16px 0 }
  h1 { font-size: 26px; margin: 0 12px 4px }
  p { margin: 0 12px 12px; color: var(--quiet) }
  button { display: block; width: 100%; padding: 5px 12px; border: 0; border-radius: 10px; background: none;
           color: inherit; font: inherit; text-align: start; cursor: pointer }
  button:hover, button:focus-visible { background: light-dark(#0000000f, #ffffff1a) }
  button:nth-of-type(-n + 4) { padding-block: 8px; font-weight: 600 }
  button:nth-of-type(4) { margin-bottom: 12px }
  small { display: block; color: var(--quiet); font-size: 13px; font-weight: 400 }
  @media (width < 790px) { aside { display: none } }
  @media (width < 500px) { iframe { width: 100%; height: 100%; border: 0; border-radius: 0 } }
`;

const SCRIPT = `
  const phone = document.querySelector("iframe");
  const accounts = document.querySelector("aside");
  const follow = () => history.replaceState(null, "", phone.contentWindow.location.href);
  let username;
  phone.src = location.href;
  phone.onload = () => phone.contentWindow.location.href === "about:blank" ? signIn() : equip(phone.contentWindow);

  // Unloads the app first: with unsaved input the browser asks, and requests in flight can't run as the next user.
  accounts.onclick = ({ target }) => {
    username = target.closest("button")?.value;
    if (username) phone.contentWindow.location.replace("about:blank");
  };
  const post = (path, body) =>
    fetch("/api/auth/" + path, {
      method: "POST",
      headers: { "Content-Type": "application/json" },
      body: JSON.stringify(body),
    }).catch(() => undefined);
  async function signIn() {
    // Race: the response to an earlier click could come last.
    accounts.inert = true;
    // Otherwise a refused sign-in, for instance after a changed password, would show the previous user.
    await post("sign-out", {});
    await post("sign-in/username", { username, password: ${JSON.stringify(DEMO_PASSWORD)} });
    accounts.inert = false;
    // Otherwise the app would show the previous user's cache for a moment. Their unsent changes stay.
    localStorage.removeItem("korvane.localDataOwner");
    phone.contentWindow.location.replace("/");
    phone.focus();
  }

  // Touch emulation: no text selection, and the mouse drags horizontal scroll views.
  function equip({ document: page, navigation, getComputedStyle }) {
    follow();
    navigation?.addEventListener("currententrychange", follow);
    page.body.style.webkitUserSelect = "none";
    page.ondragstart = () => false;
    let strip;
    let pushed;
    page.onpointerdown = ({ target }) => {
      pushed = 0;
      strip = target;
      while (strip && (strip.scrollWidth <= strip.clientWidth || getComputedStyle(strip).overflowX !== "auto"))
        strip = strip.parentElement;
    };
    page.onpointermove = ({ buttons, movementX }) => {
      if (!buttons || !strip) return;
      // A scroll view with pages would snap back at each step.
      strip.style.scrollSnapType = "none";
      strip.scrollLeft -= movementX;
      pushed += Math.abs(movementX);
    };
    page.onpointerup = () => strip?.style.removeProperty("scroll-snap-type");
    // A click by keyboard has no detail.
    page.addEventListener("click", (click) => { if (click.detail && pushed > 4) click.stopPropagation() }, true);
  }
`;

/** One account per role, listed first. */
const FIRST = ["jonas", "sara", "daniel", "alex"];

// Not listed: Lea needs a code from the terminal, and the app doesn't support Kim's role.
const ACCOUNTS = [
  ...FIRST.flatMap((name) => DEMO_ACCOUNTS.filter(({ username }) => username === name)),
  ...DEMO_ACCOUNTS.filter(({ username }) => ![...FIRST, "lea", "kim"].includes(username)),
];

const PAGE = `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, viewport-fit=cover">
<title>Korvane</title>
<style>${STYLE}</style>
<iframe title="Korvane"></iframe>
<aside>
  <h1>Korvane</h1>
  <p>With demo data. Sign in as</p>
  ${ACCOUNTS.map(({ username, name, title }) => `<button value="${username}">${name}<small>${title}</small></button>`).join("\n  ")}
</aside>
<script>${SCRIPT}</script>
</html>`;

/** Whether a request is for a top-level page, not for the frame in it. Scripts can ask for the app without a frame. */
export const isForDesk = ({ headers }: Request): boolean =>
  headers.get("sec-fetch-dest") === "document" && !headers.has("x-without-frame");

export const deskPage = (): Response =>
  new Response(PAGE, {
    headers: {
      "Content-Type": "text/html; charset=utf-8",
      "Cache-Control": "no-cache",
      Vary: "Sec-Fetch-Dest",
    },
  });
