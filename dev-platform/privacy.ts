const PAGE = `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>Privacy</title>
<style>body { font: 16px/1.5 system-ui; max-width: 40rem; margin: 2rem auto; padding: 0 1rem }</style>
<h1>Privacy</h1>
<p>This is the development platform. It runs on this machine, and so does all that you enter.</p>
<p>The policy of the real platform stands here in production.</p>
</html>`;

export const privacyPage = (): Response =>
  new Response(PAGE, { headers: { "Content-Type": "text/html; charset=utf-8" } });
