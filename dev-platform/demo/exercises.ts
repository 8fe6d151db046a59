import type { LibraryExercise } from "../training";
import { guideOf } from "./exercise-guides";
import { exerciseVariety, listed, type NamedExercise, rowsOf } from "./exercise-variety";

// name | German | Arabic | body part | target | also trained | equipment
const TABLE = `
barbell back squat | Kniebeuge mit Langhantel | سكوات خلفي بالبار | upper legs | quads | glutes, hamstrings, core | barbell
barbell full squat | Tiefe Kniebeuge mit Langhantel | سكوات عميق بالبار | upper legs | glutes | quads, hamstrings, calves | barbell
barbell bench press | Bankdrücken | ضغط البنش بالبار | chest | pectorals | triceps, shoulders | barbell
barbell incline bench press | Schrägbankdrücken | ضغط البنش المائل بالبار | chest | pectorals | shoulders, triceps | barbell
barbell close-grip bench press | Enges Bankdrücken | ضغط البنش بقبضة ضيقة | upper arms | triceps | chest, shoulders | barbell
barbell bent over row | Langhantelrudern | تجديف منحنٍ بالبار | back | upper back | biceps, forearms | barbell
barbell curl | Langhantelcurl | مرجحة البايسبس بالبار | upper arms | biceps | forearms | barbell
barbell preacher curl | Scottcurl mit Langhantel | مرجحة على مقعد الارتكاز بالبار | upper arms | biceps | forearms | barbell
barbell wrist curl | Handgelenkcurl | ثني الرسغ بالبار | lower arms | forearms | biceps | barbell
barbell glute bridge | Glute Bridge mit Langhantel | جسر الأرداف بالبار | upper legs | glutes | hamstrings, core | barbell
barbell lying triceps extension skull crusher | Stirndrücken | تمديد الترايسبس مستلقيًا بالبار | upper arms | triceps | forearms | barbell
barbell romanian deadlift | Rumänisches Kreuzheben | رفعة مميتة رومانية بالبار | upper legs | hamstrings | glutes, lower back | barbell
barbell seated overhead press | Schulterdrücken im Sitzen | ضغط الكتف جالسًا بالبار | shoulders | delts | triceps, upper chest | barbell
barbell shrug | Schulterheben | رفع الكتفين بالبار | back | traps | forearms | barbell
barbell standing calf raise | Wadenheben mit Langhantel | رفع السمانة واقفًا بالبار | lower legs | calves | soleus | barbell
deadlift | Kreuzheben | الرفعة المميتة | upper legs | glutes | hamstrings, lower back, traps | barbell
dumbbell bench press | Kurzhantel-Bankdrücken | ضغط البنش بالدمبل | chest | pectorals | triceps, shoulders | dumbbell
dumbbell incline bench press | Kurzhantel-Schrägbankdrücken | ضغط البنش المائل بالدمبل | chest | pectorals | shoulders, triceps | dumbbell
dumbbell fly | Fliegende | تفتيح الصدر بالدمبل | chest | pectorals | shoulders | dumbbell
dumbbell bent over row | Kurzhantelrudern | تجديف منحنٍ بالدمبل | back | upper back | biceps, forearms | dumbbell
dumbbell one arm bent-over row | Einarmiges Rudern | تجديف بذراع واحدة بالدمبل | back | lats | biceps, upper back | dumbbell
dumbbell biceps curl | Bizepscurl | مرجحة البايسبس بالدمبل | upper arms | biceps | forearms | dumbbell
dumbbell hammer curl | Hammercurl | مرجحة المطرقة بالدمبل | upper arms | biceps | forearms | dumbbell
dumbbell lying triceps extension | Trizepsstrecken im Liegen | تمديد الترايسبس مستلقيًا بالدمبل | upper arms | triceps | forearms | dumbbell
dumbbell seated triceps extension | Trizepsstrecken im Sitzen | تمديد الترايسبس جالسًا بالدمبل | upper arms | triceps | shoulders | dumbbell
dumbbell front raise | Frontheben | رفرفة أمامية بالدمبل | shoulders | delts | upper chest | dumbbell
dumbbell lateral raise | Seitheben | رفرفة جانبية بالدمبل | shoulders | delts | traps | dumbbell
dumbbell rear delt raise | Reverse Fly | رفرفة خلفية بالدمبل | shoulders | delts | upper back | dumbbell
dumbbell seated shoulder press | Kurzhantel-Schulterdrücken | ضغط الكتف جالسًا بالدمبل | shoulders | delts | triceps | dumbbell
dumbbell goblet squat | Goblet Squat | سكوات الكأس بالدمبل | upper legs | quads | glutes, core | dumbbell
dumbbell lunge | Ausfallschritt mit Kurzhanteln | طعنة بالدمبل | upper legs | glutes | quads, hamstrings | dumbbell
dumbbell rear lunge | Ausfallschritt nach hinten | طعنة خلفية بالدمبل | upper legs | glutes | quads, hamstrings | dumbbell
dumbbell romanian deadlift | Rumänisches Kreuzheben mit Kurzhanteln | رفعة مميتة رومانية بالدمبل | upper legs | hamstrings | glutes, lower back | dumbbell
dumbbell step-up | Step-up mit Kurzhanteln | الصعود على صندوق بالدمبل | upper legs | quads | glutes, calves | dumbbell
dumbbell standing calf raise | Wadenheben mit Kurzhanteln | رفع السمانة واقفًا بالدمبل | lower legs | calves | soleus | dumbbell
cable kneeling crunch | Crunch am Kabelzug | طحن البطن راكعًا بالكابل | waist | abs | obliques | cable
cable lateral raise | Seitheben am Kabelzug | رفرفة جانبية بالكابل | shoulders | delts | traps | cable
cable pulldown | Latzug | سحب علوي بالكابل | back | lats | biceps, forearms | cable
cable pushdown | Trizepsdrücken am Kabelzug | دفع الترايسبس بالكابل | upper arms | triceps | forearms | cable
cable seated row | Rudern am Kabelzug | تجديف جالسًا بالكابل | back | upper back | biceps, lats | cable
cable straight arm pulldown | Überzug am Kabelzug | سحب بذراعين مستقيمتين بالكابل | back | lats | triceps | cable
lever leg extension | Beinstrecker | مد الساقين على الجهاز | upper legs | quads | | leverage machine
lever lying leg curl | Beinbeuger im Liegen | ثني الساقين مستلقيًا على الجهاز | upper legs | hamstrings | calves | leverage machine
lever seated calf raise | Wadenheben im Sitzen | رفع السمانة جالسًا على الجهاز | lower legs | calves | soleus | leverage machine
pull up | Klimmzug | عقلة | back | lats | biceps, forearms | body weight
chest dip | Dips | تمرين المتوازي للصدر | chest | pectorals | triceps, shoulders | body weight
hanging leg raise | Beinheben im Hang | رفع الساقين معلّقًا | waist | abs | hip flexors | body weight
plank | Unterarmstütz | بلانك | waist | abs | core, shoulders | body weight
push-up | Liegestütz | تمرين الضغط | chest | pectorals | triceps, shoulders, core | body weight
incline push-up | Erhöhter Liegestütz | تمرين الضغط المائل | chest | pectorals | triceps, shoulders | body weight
decline push-up | Liegestütz mit erhöhten Füßen | تمرين الضغط بقدمين مرفوعتين | chest | pectorals | shoulders, triceps | body weight
diamond push-up | Enger Liegestütz | تمرين الضغط الماسي | upper arms | triceps | chest, shoulders | body weight
superman push-up | Superman-Liegestütz | تمرين ضغط سوبرمان | chest | pectorals | triceps, core | body weight
elbow lift - reverse push-up | Umgekehrter Liegestütz | تمرين الضغط المعكوس | back | upper back | triceps | body weight
bench dip (knees bent) | Trizeps-Dips an der Bank | غطس الترايسبس على المقعد | upper arms | triceps | shoulders | body weight
bodyweight kneeling triceps extension | Trizepsstrecken im Knien | تمديد الترايسبس راكعًا | upper arms | triceps | core | body weight
bodyweight standing calf raise | Wadenheben | رفع السمانة واقفًا | lower legs | calves | soleus | body weight
crunch floor | Crunch | طحن البطن على الأرض | waist | abs | obliques | body weight
reverse crunch | Umgekehrter Crunch | طحن البطن المعكوس | waist | abs | hip flexors | body weight
dead bug | Toter Käfer | الحشرة الميتة | waist | abs | core, hip flexors | body weight
lying leg raise flat bench | Beinheben im Liegen | رفع الساقين مستلقيًا | waist | abs | hip flexors | body weight
mountain climber | Bergsteiger | متسلق الجبال | cardio | cardiovascular system | core, shoulders | body weight
jump squat | Sprungkniebeuge | سكوات مع قفز | upper legs | quads | glutes, calves | body weight
walking lunge | Ausfallschritte im Gehen | طعنات مع المشي | upper legs | glutes | quads, hamstrings | body weight
low glute bridge on floor | Glute Bridge | جسر الأرداف على الأرض | upper legs | glutes | hamstrings | body weight
glute bridge march | Glute Bridge im Wechsel | جسر الأرداف مع المشي | upper legs | glutes | hamstrings, core | body weight
burpee | Burpee | بيربي | cardio | cardiovascular system | chest, quads, core | body weight
jump rope | Seilspringen | نط الحبل | cardio | cardiovascular system | calves, shoulders | rope
stationary bike run | Ergometer | الدراجة الثابتة | cardio | cardiovascular system | quads, calves | stationary bike
kettlebell swing | Kettlebell-Schwung | أرجحة الكيتل بل | upper legs | glutes | hamstrings, lower back | kettlebell
kettlebell turkish get up | Türkisches Aufstehen | النهوض التركي بالكيتل بل | waist | abs | shoulders, glutes | kettlebell
band pull apart | Band auseinanderziehen | سحب شريط المقاومة للجانبين | shoulders | delts | upper back | band
band squat | Kniebeuge mit Band | سكوات بشريط المقاومة | upper legs | quads | glutes | band
neck side stretch | Nackendehnung | إطالة الرقبة الجانبية | neck | levator scapulae | traps | body weight
stability ball crunch | Crunch auf dem Gymnastikball | طحن البطن على كرة التوازن | waist | abs | obliques | stability ball
`;

const KNOWN = rowsOf(TABLE).map(
  ([en = "", de = "", ar = "", bodyPart = "", target = "", others, equipment = ""]): NamedExercise => ({
    name: { en, de, ar },
    bodyPart,
    target,
    secondaryMuscles: listed(others),
    equipment,
  }),
);

const slugOf = (name: string) => name.replace(/[^a-z]+/g, "-").replace(/^-|-$/g, "");

/** Takes the lower-case name, as in the tables and program templates. */
export const exerciseIdOf = (name: string) => `exercise-${slugOf(name)}`;

/** Capitalises the first letter and names of countries. */
const withCapitals = (name: string) =>
  name
    .replace(/^ez\b/, "EZ")
    .replace(/^.|\b[rt](?=omanian|urkish|ussian)/g, (letter) => letter.toUpperCase());

/** Most have a still and a moving picture, some only one of the two, and a few none. */
function picturesOf(slug: string, place: number): Pick<LibraryExercise, "imageUrl" | "gifUrl"> {
  const imageUrl = `/exercises/images/${slug}.png`;
  const gifUrl = `/exercises/videos/${slug}.gif`;
  if (place < KNOWN.length) return { imageUrl, gifUrl };
  if (place % 40 === 38) return { imageUrl: null, gifUrl: null };
  if (place % 10 === 7) return { imageUrl: null, gifUrl };
  return { imageUrl, gifUrl: place % 10 === 3 ? null : gifUrl };
}

// Compares all names, since the same exercise may have another one in some language.
const knownNames = new Set(KNOWN.flatMap(({ name }) => [slugOf(name.en), name.de, name.ar]));
const isKnown = ({ name }: NamedExercise) =>
  [slugOf(name.en), name.de, name.ar].some((known) => knownNames.has(known));

/** The exercise library: all that the program templates name, then everything else that can be trained. */
export const EXERCISES: LibraryExercise[] = [
  ...KNOWN,
  ...exerciseVariety().filter((exercise) => !isKnown(exercise)),
].map((exercise, place) => {
  const { en } = exercise.name;
  const media = picturesOf(slugOf(en), place);
  const name = { ...exercise.name, en: withCapitals(en) };
  return { id: exerciseIdOf(en), ...exercise, name, ...media, ...guideOf(en, place) };
});
