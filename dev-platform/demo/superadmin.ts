import type { ConsentSource } from "@/domain/consent";
import { type Company, companiesOf } from "../companies";
import { foodsOf } from "../foods";
import { createMedia } from "../media";
import { peopleOf } from "../people";
import { decisionsOf } from "../resources/consent";
import { type Report, reportsOf } from "../resources/feedback";
import { type ErrorGroup, errorsOf } from "../resources/logs";
import { recipesOf } from "../resources/recipes";
import type { Store } from "../store";
import { COMPANY_ID } from "./accounts";
import { hoursAgo, momentBefore, variation } from "./calendar";
import { drawnPicture } from "./picture";

const NONE = { logoUrl: null, accentColor: null };

/** Companies beside Northlight, with their owners. One has lost its own. */
const COMPANIES: [owner: string | null, company: Company][] = [
  [
    "coach-giulia",
    {
      ...NONE,
      id: "company-conti",
      name: "Conti Movimento",
      email: "ciao@conti.example",
      phone: "+39 06 5550110",
      address: "Via Merulana 12, Roma",
      createdAt: momentBefore(190, 9),
    },
  ],
  [
    "coach-deniz",
    { ...NONE, id: "company-saqr", name: "نادي الصقور الرياضي", createdAt: momentBefore(48, 9) },
  ],
  [
    "coach-pierre",
    {
      ...NONE,
      id: "company-lyon",
      name: "Association lyonnaise pour la gymnastique et la musculation de Villeurbanne",
      email: "secretariat.general@association-gymnastique-villeurbanne.example",
      createdAt: momentBefore(9, 9),
    },
  ],
  [null, { ...NONE, id: "company-harbour", name: "Harbour Barbell", createdAt: momentBefore(1, 9) }],
];

const AGENT = "Mozilla/5.0 (Linux; Android 15; Pixel 8) AppleWebKit/537.36 (KHTML, like Gecko) Mobile";
const STACK = `TypeError: Cannot read properties of undefined (reading 'servingSize')
    at amountOf (index.android.bundle:1:482913)
    at PlanMealFoodRow (index.android.bundle:1:519204)
    at renderWithHooks (index.android.bundle:1:98123)`;

type Fault = Pick<ErrorGroup, "source" | "name" | "message" | "route"> & Partial<ErrorGroup>;

const FAULTS: Fault[] = [
  {
    source: "boundary",
    name: "TypeError",
    message: "Cannot read properties of undefined (reading 'servingSize')",
    route: "/nutrition",
    stack: STACK,
    occurrences: 14,
    userId: "user-jonas",
    role: "client",
  },
  {
    source: "request",
    name: "RequestError",
    message: "API GET /coach/clients-overview failed (500)",
    route: "/api/coach/clients-overview",
    method: "GET",
    statusCode: 500,
    occurrences: 3,
    userId: "user-sara",
    role: "coach",
  },
  {
    source: "api",
    name: "TimeoutError",
    message: "The food scan took longer than 60 s",
    route: "/api/food-scan",
    method: "POST",
    statusCode: 504,
    occurrences: 128,
    userAgent: null,
  },
  { source: "unhandled", name: "Error", message: "Socket closed", route: "", occurrences: 2 },
  {
    source: "client",
    name: "QuotaExceededError",
    message: "The quota has been exceeded.",
    route: "/progress",
    resolvedAt: momentBefore(3, 15),
  },
];

/** A picture of a screen with a few lines on it. */
const screenshot = (): string => {
  const ink = [60, 64, 72] as const;
  const lines = [18, 34, 46, 58, 80].map(
    (y, index) => ({ from: [14, y], to: [index % 2 ? 60 : 84, y], width: 3, colour: ink }) as const,
  );
  return `data:image/png;base64,${drawnPicture({ wall: [244, 245, 247], lines }).toString("base64")}`;
};

type Feedback = Pick<Report, "userId" | "kind" | "message" | "route"> & { hours: number; pictured?: boolean };

const FEEDBACK: Feedback[] = [
  {
    userId: "user-mia",
    kind: "bug",
    message: "The ring for water stays empty after I have logged a glass.",
    route: "/today",
    hours: 3,
    pictured: true,
  },
  {
    userId: "user-sara",
    kind: "idea",
    message:
      "Could the calendar show whose session it is in the week as well? With six clients on a Tuesday I open every single one of them, and on the phone that takes a while. A first name would do, or even the initials.",
    route: "/coach/appointments",
    hours: 30,
  },
  { userId: "client-karim", kind: "other", message: "شكراً على التطبيق!", route: "/more", hours: 75 },
];

const LANGUAGES = ["en", "en", "de", "ar"];
const SOURCES: ConsentSource[] = ["banner", "banner", "banner", "settings", "api", "storage-migration"];

/** A year of consent decisions by visitors who no longer exist. The newest one allows nothing. */
function fillConsents(store: Store): void {
  const { chance, pick, between } = variation(7);
  for (let days = 364; days >= 0; days -= 1)
    for (let index = days === 0 ? 0 : between(0, 2); index >= 0; index -= 1) {
      const all = chance(0.45) && days > 0;
      const some = !all && chance(0.5) && days > 0;
      const id = `consent-${days}-${index}`;
      decisionsOf(store).put({
        id,
        anonId: id,
        userId: `visitor-${days}-${index}`,
        choices: {
          necessary: true,
          functional: all || some,
          analytics: all || (some && chance(0.3)),
          marketing: all,
        },
        source: pick(SOURCES),
        version: days > 340 ? 0 : 1,
        createdAt: momentBefore(days, days === 0 ? 0 : 8 + index),
        language: pick(LANGUAGES),
      });
    }
}

/** Submissions by clients that nobody has reviewed yet. One name is an object as JSON text. */
function fillQueue(store: Store): void {
  const shared = {
    servingSize: 100,
    servingUnit: "g",
    isVerified: false,
    sourceType: "user_submitted",
    status: "pending",
  };
  foodsOf(store).put({
    ...shared,
    id: "food-waiting-datschi",
    name: "Zwetschgendatschi",
    category: "bakery",
    createdById: "client-petra",
    calories: 212,
    protein: 4,
    carbs: 38,
    fat: 5,
  });
  foodsOf(store).put({
    ...shared,
    id: "food-waiting-tempeh",
    name: '{"en":"Lupin tempeh","de":"Lupinen-Tempeh"}',
    category: "legumes",
    createdById: "client-luis",
    calories: 168,
    protein: 19,
    carbs: 7,
    fat: 6.5,
  });
  for (const [id, title, createdById] of [
    [
      "recipe-waiting-shakshuka",
      "Green shakshuka with feta, roasted chickpeas and all the herbs from the balcony",
      "client-amelie",
    ],
    ["recipe-waiting-porridge", "Overnight porridge", "client-hanna"],
  ] as const)
    recipesOf(store).put({
      id,
      title,
      createdById,
      isPrivate: false,
      status: "pending",
      servings: 2,
      calories: 410,
      protein: 21,
      carbs: 38,
      fat: 18,
      ingredients: [{ name: "Oats", quantity: 80, calories: 296, protein: 10, carbs: 47, fat: 5.5 }],
      instructions: ["Mix.", "Wait."],
    });
}

/** The data of the superadmin's console. */
export function fillConsole(store: Store): void {
  companiesOf(store).update(COMPANY_ID, {
    email: "hello@northlight.example",
    phone: "+43 1 5550100",
    address: "Lindengasse 4, Vienna",
    createdAt: momentBefore(420, 9),
  });
  for (const [owner, company] of COMPANIES) {
    companiesOf(store).put(company);
    if (owner) peopleOf(store).update(owner, { companyId: company.id, isCompanyOwner: true });
  }
  for (const [index, fault] of FAULTS.entries())
    errorsOf(store).put({
      id: `error-${index + 1}`,
      stack: null,
      locale: "en",
      method: null,
      statusCode: null,
      occurrences: 1,
      firstSeenAt: momentBefore(12 - index, 9),
      lastSeenAt: hoursAgo(1 + index * 7),
      resolvedAt: null,
      userId: null,
      role: null,
      userAgent: AGENT,
      ...fault,
    });
  const media = createMedia(store);
  for (const [index, { hours, pictured, ...report }] of FEEDBACK.entries())
    reportsOf(store).put({
      ...report,
      id: `feedback-${index + 1}`,
      viewport: "412x915",
      locale: index === 2 ? "ar" : "en",
      createdAt: hoursAgo(hours),
      userAgent: AGENT,
      screenshotUrl: pictured ? media.keep(screenshot()) : null,
    });
  fillConsents(store);
  fillQueue(store);
}
