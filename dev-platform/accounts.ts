import { randomBytes, randomUUID } from "node:crypto";
import { expo } from "@better-auth/expo";
import { betterAuth } from "better-auth";
import { memoryAdapter } from "better-auth/adapters/memory";
import { symmetricDecrypt, symmetricEncrypt } from "better-auth/crypto";
import { twoFactor, username } from "better-auth/plugins";
import { type Identity, isOwnIdToken, mintIdToken } from "./id-tokens";
import { hashed, isSame } from "./passwords";
import { newPerson, type Person, peopleOf } from "./people";
import type { Row, Store } from "./store";

/** The part of an account that the authentication service keeps. */
export type Account = Row & {
  name: string;
  email: string;
  username?: string | null;
  image?: string | null;
  phone?: string | null;
  twoFactorEnabled?: boolean | null;
  createdAt: Date;
};

export type NewAccount = {
  id?: string;
  name: string;
  email: string;
  password: string;
  username?: string;
  phone?: string;
  image?: string;
  twoFactor?: boolean;
  createdAt?: string;
  person?: Partial<Omit<Person, "id">>;
};

export type ResetLink = { email: string; token: string; url: string; at: string };

export type Accounts = ReturnType<typeof createAccounts>;

type Options = { store: Store; origin: string; trusted: string[]; tell: (line: string) => void };

export function createAccounts({ store, origin, trusted, tell }: Options) {
  // Kept with the data, so that sessions in a file outlive a restart.
  store.settings.secret ??= randomBytes(32).toString("hex");
  const secret = store.settings.secret;
  const people = peopleOf(store);
  const resetLinks: ResetLink[] = [];
  const provider = {
    clientId: "korvane",
    clientSecret: "unused",
    verifyIdToken: async (token: string) => isOwnIdToken(token, secret),
  };

  const auth = betterAuth({
    appName: "Korvane",
    baseURL: origin,
    secret,
    trustedOrigins: [origin, ...trusted, "korvane://"],
    database: memoryAdapter(store.auth),
    telemetry: { enabled: false },
    logger: { disabled: true },
    rateLimit: { enabled: false },
    // Not a week, as by default: many only weigh in on Sundays, or go on holiday.
    session: { expiresIn: 90 * 24 * 3600 },
    user: { additionalFields: { phone: { type: "string", required: false } } },
    account: {
      accountLinking: { enabled: true, trustedProviders: ["google", "apple"], allowDifferentEmails: true },
    },
    emailAndPassword: {
      enabled: true,
      password: {
        hash: async (password) => hashed(password),
        verify: async ({ hash, password }) => isSame(hash, password),
      },
      revokeSessionsOnPasswordReset: true,
      sendResetPassword: async ({ user, token }) => {
        const url = `${origin}/auth/reset-password?token=${encodeURIComponent(token)}`;
        resetLinks.push({ email: user.email, token, url, at: new Date().toISOString() });
        tell(`New password for ${user.email}: ${url}`);
      },
    },
    socialProviders: { google: provider, apple: provider },
    databaseHooks: {
      user: {
        create: {
          before: async (user) => ({
            data: { ...user, username: user.username ?? freeUsername(user.email) },
          }),
          after: async ({ id }) => void (people.get(id) ?? people.put(newPerson(id))),
        },
      },
    },
    plugins: [username(), twoFactor(), expo()],
  });

  const accounts = () => store.auth.user as Account[];
  const get = (id: string) => accounts().find((account) => account.id === id);
  /** By id, e-mail address or user name. */
  const find = (who: string) => {
    const name = who.trim().toLowerCase();
    return accounts().find(({ id, email, username: own }) => id === who || email === name || own === name);
  };
  /** A free user name, derived from the e-mail address. */
  const freeUsername = (email: string): string => {
    const name = email
      .toLowerCase()
      .replace(/@.*|[^a-z0-9_.]/g, "")
      .padEnd(3, "0");
    let free = name;
    for (let number = 2; find(free); number += 1) free = `${name}${number}`;
    return free;
  };
  /** Also for somebody who has only used Google so far. */
  const setPassword = (id: string, password: string): void => {
    const hash = hashed(password);
    const credential = store.auth.account?.find(
      ({ userId, providerId }) => userId === id && providerId === "credential",
    );
    if (credential) Object.assign(credential, { password: hash });
    else
      store.auth.account?.push({
        id: randomUUID(),
        userId: id,
        accountId: id,
        providerId: "credential",
        password: hash,
        createdAt: new Date(),
        updatedAt: new Date(),
      });
  };
  const removeRows = (table: string, userId: string) => {
    const rows = store.auth[table] ?? [];
    store.auth[table] = rows.filter((row) => row.userId !== userId);
    return rows.length - (store.auth[table]?.length ?? 0);
  };

  const twoFactorKey = async (who: string): Promise<string> => {
    const row = store.auth.twoFactor?.find(({ userId }) => userId === find(who)?.id);
    if (!row) throw new Error(`${who} has no two-factor codes`);
    return symmetricDecrypt({ key: secret, data: String(row.secret) });
  };
  const twoFactorCode = async (who: string): Promise<string> => {
    const { code } = await auth.api.generateTOTP({ body: { secret: await twoFactorKey(who) } });
    return code;
  };

  return {
    /** Answers everything below "/api/auth" that is no route of the platform itself. */
    answer: async (request: Request): Promise<Response> => {
      const response = await auth.handler(request);
      if (request.url.includes("/sign-in/") && response.ok) {
        const reply = await response.clone().json();
        const email = reply?.twoFactorRedirect ? await waitingForCode(response) : undefined;
        if (email) tell(`Two-factor code for ${email}: ${await twoFactorCode(email)}`);
      }
      return response;
    },

    /** The user id of the request's session, or null. */
    userOf: async (headers: Headers): Promise<string | null> => {
      if (!headers.has("cookie")) return null;
      // Without a renewal: phones ignore the cookies of all responses but the authentication service's own.
      const session = await auth.api.getSession({ headers, query: { disableRefresh: true } });
      return session?.user.id ?? null;
    },

    get,
    find,

    add: async ({
      id = randomUUID(),
      password,
      person,
      createdAt,
      twoFactor: withCodes,
      ...fields
    }: NewAccount): Promise<Account> => {
      const email = fields.email.toLowerCase();
      if (find(email) || (fields.username && find(fields.username))) throw new Error(`${email} is taken`);
      const made = createdAt ? new Date(createdAt) : new Date();
      const times = { createdAt: made, updatedAt: made };
      const account: Account = {
        ...fields,
        ...times,
        id,
        email,
        username: fields.username?.toLowerCase() ?? null,
        twoFactorEnabled: withCodes ?? false,
      };
      store.auth.user?.push({ ...account, displayUsername: fields.username ?? null, emailVerified: true });
      setPassword(id, password);
      if (withCodes) {
        const [key, backupCodes] = await Promise.all(
          [randomBytes(16).toString("hex"), "[]"].map((data) => symmetricEncrypt({ key: secret, data })),
        );
        store.auth.twoFactor?.push({
          id: randomUUID(),
          userId: id,
          secret: key,
          backupCodes,
          verified: true,
          failedVerificationCount: 0,
        });
      }
      people.put(newPerson(id, person));
      return account;
    },

    update: (id: string, fields: Partial<Pick<Account, "name" | "email" | "phone" | "image">>): void => {
      const account = get(id);
      if (account) Object.assign(account, fields, { updatedAt: new Date() });
    },

    setPassword,

    remove: (id: string): void => {
      for (const table of ["session", "account", "twoFactor"]) removeRows(table, id);
      store.auth.user = accounts().filter((account) => account.id !== id);
      people.remove(id);
    },

    /** Ends a person's sessions at once; returns their number. */
    endSessions: (who: string): number => removeRows("session", find(who)?.id ?? ""),

    twoFactorCode,
    /** The 2FA secret in Base32, as authenticator apps take it. */
    twoFactorSecret: async (who: string): Promise<string> => asBase32(await twoFactorKey(who)),
    resetLinks,

    /** An ID token as Google or Apple would issue for this person. */
    mintIdToken: (identity: Identity): string => mintIdToken(identity, secret),
  };

  async function waitingForCode(response: Response): Promise<string | undefined> {
    const cookies = response.headers.getSetCookie().join("; ");
    const row = store.auth.verification?.find(({ identifier }) => cookies.includes(String(identifier)));
    return row && get(String(row.value))?.email;
  }
}

function asBase32(text: string): string {
  const bits = [...Buffer.from(text)].map((byte) => byte.toString(2).padStart(8, "0")).join("");
  const letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ234567";
  return (bits.match(/.{1,5}/g) ?? [])
    .map((five) => letters[Number.parseInt(five.padEnd(5, "0"), 2)])
    .join("");
}
