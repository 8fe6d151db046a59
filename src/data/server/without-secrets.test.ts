import { withoutSecrets } from "./without-secrets";

test.each([
  ["GET /api/invite/s3cret from /INVITES/s3cret", "GET /api/invite/… from /INVITES/…"],
  ["/invites/company/s3cret?locale=de", "/invites/company/…?locale=de"],
  ["/invites/coach/s3cret#top", "/invites/coach/…#top"],
  ['"/invites/club/s3cret/accept"', '"/invites/club/…/accept"'],
  ["Cookie: id=s3cret; theme=s3cret\nset-cookie: id=s3cret\nOK", "Cookie: …\nset-cookie: …\nOK"],
  ['{"cookie":"id=s3cret"}', '{"cookie":…'],
  ["'cookie' = id=s3cret", "'cookie' = …"],
  ["?token=s3cret&refreshToken=s3cret&page=2", "?token=…&refreshToken=…&page=2"],
  ['{"password": "s3cret", "name": "Mia"}', '{"password": "…", "name": "Mia"}'],
  ["{'passphrase': 's3cret'}", "{'passphrase': '…'}"],
  [String.raw`{"password": "s3cret, \"s3cret\" & s3cret", "page": 2}`, '{"password": "…", "page": 2}'],
  [String.raw`"{\"password\":\"s3cret s3cret\",\"page\":2}"`, String.raw`"{\"password\":\"…\",\"page\":2}"`],
  ['{"password": "s3cret s3c', '{"password": "…"'],
  [String.raw`"{\"cookie\":\"id=s3cret\"}"`, String.raw`"{\"cookie\":…`],
  ["secret=s3cret; Path=/", "secret=…; Path=/"],
  ["fcm:s3cret:s-3_cret and FCM:s3cret", "fcm:… and fcm:…"],
  ["Bearer eyJhbG-_.eyJpZ-_.s3-_cret, eyJhbGci.eyJpZCI6.", "Bearer …, …"],
  ["<data:image/svg+xml;base64,s3/cret+==> data:image/vnd.ms-photo;base64,s3cret", "<data:…> data:…"],
])("%s", (text, expected) => {
  expect(withoutSecrets(text)).toBe(expected);
});
