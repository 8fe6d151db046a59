import type { Exercise } from "@/domain/training/records";
import { type MovementName, movementNameOf } from "./exercise-poses";

type Texts = Record<"en" | "de" | "ar", string>;

const START: Texts = {
  en: "Set yourself up, tense your core and breathe in.",
  de: "Geh in die Ausgangsposition, spann den Bauch an und atme ein.",
  ar: "اتخذ وضعية البداية، وشد عضلات البطن، وخذ نفسًا.",
};

const MIDDLE: Record<MovementName, Texts> = {
  squat: {
    en: "Push your hips back and bend your knees until your thighs are level.",
    de: "Schieb die Hüfte nach hinten und beug die Knie, bis die Oberschenkel waagerecht sind.",
    ar: "ادفع الورك إلى الخلف واثنِ ركبتيك حتى يصبح الفخذان أفقيين.",
  },
  hinge: {
    en: "Bend at the hips with a straight back until your trunk is almost level.",
    de: "Beug dich mit geradem Rücken aus der Hüfte vor, bis der Oberkörper fast waagerecht ist.",
    ar: "انحنِ من الورك بظهر مستقيم حتى يصبح الجذع أفقيًا تقريبًا.",
  },
  press: {
    en: "Push upwards until your arms are almost straight.",
    de: "Drück nach oben, bis die Arme fast gestreckt sind.",
    ar: "ادفع إلى الأعلى حتى تصبح ذراعاك شبه مستقيمتين.",
  },
  curl: {
    en: "Bend your elbows and keep your upper arms still.",
    de: "Beug die Ellenbogen und halte die Oberarme ruhig.",
    ar: "اثنِ المرفقين مع تثبيت العضدين.",
  },
  raise: {
    en: "Lift your arms to shoulder height without swinging.",
    de: "Heb die Arme ohne Schwung bis auf Schulterhöhe.",
    ar: "ارفع ذراعيك إلى مستوى الكتفين من دون تأرجح.",
  },
  toes: {
    en: "Rise as far as you can and hold the top for a moment.",
    de: "Komm so weit wie möglich nach oben und halte kurz.",
    ar: "ارتفع قدر ما تستطيع واثبت لحظة في الأعلى.",
  },
  lie: {
    en: "Lower the weight until your elbows are level with your shoulders, then push it up.",
    de: "Senk das Gewicht, bis die Ellenbogen auf Schulterhöhe sind, und drück es wieder hoch.",
    ar: "أنزل الوزن حتى يصبح مرفقاك بمستوى كتفيك، ثم ادفعه إلى الأعلى.",
  },
  pushUp: {
    en: "Keep your body in one line while you bend and straighten your arms.",
    de: "Halte den Körper in einer Linie, während du die Arme beugst und streckst.",
    ar: "حافظ على استقامة جسمك وأنت تثني ذراعيك وتمدهما.",
  },
  lunge: {
    en: "Take a long step and lower your back knee until it almost touches the floor.",
    de: "Mach einen großen Schritt und senk das hintere Knie fast bis zum Boden.",
    ar: "اخطُ خطوة طويلة وأنزل ركبتك الخلفية حتى تكاد تلامس الأرض.",
  },
  hang: {
    en: "Pull your elbows down until your chin has reached your hands.",
    de: "Zieh die Ellenbogen nach unten, bis das Kinn auf Höhe der Hände ist.",
    ar: "اسحب مرفقيك إلى الأسفل حتى يصل ذقنك إلى مستوى يديك.",
  },
  sit: {
    en: "Sit upright and move without leaning back.",
    de: "Sitz aufrecht und beweg dich, ohne dich zurückzulehnen.",
    ar: "اجلس منتصبًا وتحرك من دون أن تميل إلى الخلف.",
  },
  crunch: {
    en: "Roll up slowly and keep your lower back on the floor.",
    de: "Roll dich langsam auf und lass den unteren Rücken am Boden.",
    ar: "ارفع كتفيك ببطء مع إبقاء أسفل ظهرك على الأرض.",
  },
};

const END: Texts = {
  en: "Breathe out and come back with control.",
  de: "Atme aus und komm langsam zurück.",
  ar: "أخرج الزفير وعُد ببطء وتحكّم.",
};

/** An exercise's instructions, in one of the formats that a library collects over the years. */
export function guideOf(english: string, place: number): Pick<Exercise, "instructions" | "description"> {
  const steps = [START, MIDDLE[movementNameOf(english)], END];
  const list = (language: keyof Texts) => steps.map((step) => step[language]);
  const texts = { en: list("en").join(" "), de: list("de").join(" "), ar: list("ar").join(" ") };
  switch (place % 24) {
    case 5:
      return { instructions: texts };
    case 9:
      return { instructions: list("en") };
    case 13:
      return { instructions: texts.en };
    case 17:
      return { instructions: { en: list("en"), de: texts.de } };
    case 19:
      return { instructions: null, description: texts };
    case 23:
      return {};
    default:
      return { instructions: { en: list("en"), de: list("de"), ar: list("ar") } };
  }
}
