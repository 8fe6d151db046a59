export type NamedExercise = {
  name: { en: string; de: string; ar: string };
  bodyPart: string;
  target: string;
  secondaryMuscles: string[];
  equipment: string;
};

// key: the library's value | English, before the movement | German and Arabic, after it
const EQUIPMENT = `
body weight | | |
dumbbell | dumbbell | mit Kurzhanteln | بالدمبل
barbell | barbell | mit Langhantel | بالبار
kettlebell | kettlebell | mit Kettlebell | بالكيتل بل
band | band | mit Band | بشريط المقاومة
resistance band | resistance band | mit Widerstandsband | بحبل المقاومة المطاطي
cable | cable | am Kabelzug | بالكابل
leverage machine | lever | an der Maschine | على الجهاز
smith machine | smith | an der Multipresse | على جهاز سميث
sled machine | sled | am Schlitten | على جهاز الزلاجة
ez barbell | ez barbell | mit SZ-Stange | بالبار المتعرّج
olympic barbell | olympic barbell | mit Olympiastange | بالبار الأولمبي
trap bar | trap bar | mit Trap-Bar | بالبار السداسي
stability ball | stability ball | auf dem Gymnastikball | على كرة التوازن
medicine ball | medicine ball | mit Medizinball | بالكرة الطبية
bosu ball | bosu ball | auf dem Bosu-Ball | على كرة بوسو
wheel roller | wheel | mit Bauchroller | بعجلة البطن
roller | roller | auf der Faszienrolle | على أسطوانة التدليك
weighted | weighted | mit Zusatzgewicht | بوزن إضافي
assisted | assisted | mit Unterstützung | بمساعدة
rope | rope | mit Seil | بالحبل
tire | tire | mit Reifen | بالإطار
hammer | hammer | mit Vorschlaghammer | بالمطرقة
stationary bike | stationary bike | auf dem Ergometer | على الدراجة الثابتة
elliptical machine | elliptical machine | auf dem Crosstrainer | على جهاز الإليبتيكال
stepmill machine | stepmill | auf dem Treppensteiger | على جهاز الدرج
skierg machine | skierg | am Skiergometer | على جهاز التزلج
upper body ergometer | upper body ergometer | am Armergometer | على جهاز الذراعين
`;

// key and English | German | Arabic
const WAYS = `
seated | im Sitzen | جالسًا
standing | im Stehen | واقفًا
kneeling | im Knien | راكعًا
lying | im Liegen | مستلقيًا
incline | auf der Schrägbank | على مقعد مائل
decline | auf der Negativbank | على مقعد مائل للأسفل
one arm | einarmig | بذراع واحدة
single leg | einbeinig | بساق واحدة
alternating | im Wechsel | بالتناوب
close-grip | mit engem Griff | بقبضة ضيقة
wide-grip | mit weitem Griff | بقبضة واسعة
reverse-grip | im Untergriff | بقبضة معكوسة
wide stance | mit breitem Stand | بوقفة واسعة
paused | pausiert | مع توقف
slow | langsam | ببطء
explosive | explosiv | بسرعة انفجارية
interval | in Intervallen | على فترات
`;

// name | German | Arabic | body part | target | also trained | equipment | ways to do it
const MOVEMENTS = `
bench press | Bankdrücken | ضغط البنش | chest | pectorals | triceps, front deltoids | barbell, dumbbell, kettlebell, smith machine, olympic barbell | incline, decline, close-grip, wide-grip, paused
chest press | Brustpresse | ضغط الصدر | chest | pectorals | triceps, shoulders | leverage machine, cable, band | seated, standing, incline, decline, one arm
fly | Fliegende | تفتيح الصدر | chest | pectorals | shoulders | dumbbell, cable, kettlebell, leverage machine, resistance band | incline, decline, one arm
push-up | Liegestütz | تمرين الضغط | chest | pectorals | triceps, shoulders, core | body weight, stability ball, medicine ball, bosu ball, weighted, band | close-grip, wide-grip, slow, explosive, single leg
pullover | Überzug | بول أوفر | chest | pectorals | lats, triceps | dumbbell, barbell, ez barbell, cable, medicine ball | incline, decline
row | Rudern | تجديف | back | upper back | biceps, forearms | barbell, dumbbell, kettlebell, cable, band, leverage machine, smith machine, trap bar | seated, kneeling, one arm, wide-grip, reverse-grip
pulldown | Latzug | سحب علوي | back | lats | biceps, forearms | cable, leverage machine, band | close-grip, wide-grip, reverse-grip, one arm, kneeling
pull-up | Klimmzug | عقلة | back | lats | biceps, forearms | body weight, weighted, assisted, band | close-grip, wide-grip, reverse-grip, slow
shrug | Schulterheben | رفع الكتفين | back | traps | forearms | dumbbell, kettlebell, cable, smith machine, leverage machine, trap bar, band | seated, incline, one arm
back extension | Rückenstrecken | تمديد الظهر | back | spine | glutes, hamstrings | body weight, stability ball, weighted, leverage machine, band | slow, paused
shoulder press | Schulterdrücken | ضغط الكتف | shoulders | delts | triceps, upper chest | barbell, dumbbell, kettlebell, smith machine, leverage machine, cable, band, medicine ball | seated, standing, kneeling, one arm, alternating
lateral raise | Seitheben | رفرفة جانبية | shoulders | delts | traps | dumbbell, cable, kettlebell, band, leverage machine | seated, lying, incline, one arm
front raise | Frontheben | رفرفة أمامية | shoulders | delts | upper chest | barbell, dumbbell, cable, kettlebell, band, weighted | seated, incline, one arm, alternating
rear delt fly | Reverse Fly | رفرفة خلفية | shoulders | delts | rhomboids, traps | dumbbell, cable, band, leverage machine | seated, lying, incline, one arm
upright row | Aufrechtes Rudern | تجديف عمودي | shoulders | delts | traps, biceps | barbell, dumbbell, ez barbell, cable, kettlebell, smith machine, band | close-grip, wide-grip, one arm
external rotation | Außenrotation | دوران خارجي للكتف | shoulders | delts | rotator cuff | dumbbell, cable, band | seated, standing, lying, kneeling
biceps curl | Bizepscurl | مرجحة البايسبس | upper arms | biceps | forearms, brachialis | dumbbell, cable, ez barbell, kettlebell, band, leverage machine, medicine ball | seated, incline, kneeling, one arm, alternating
hammer curl | Hammercurl | مرجحة المطرقة | upper arms | biceps | brachialis, forearms | dumbbell, cable, kettlebell, band | seated, incline, one arm, alternating
preacher curl | Scottcurl | مرجحة على مقعد الارتكاز | upper arms | biceps | forearms | dumbbell, cable, ez barbell, leverage machine | one arm, close-grip, reverse-grip
triceps extension | Trizepsstrecken | تمديد الترايسبس | upper arms | triceps | shoulders | barbell, dumbbell, cable, ez barbell, kettlebell, band, leverage machine | seated, standing, lying, incline, one arm
triceps kickback | Trizeps-Kickback | رفسة الترايسبس | upper arms | triceps | shoulders | dumbbell, cable, band, kettlebell | kneeling, alternating, one arm
triceps pushdown | Trizepsdrücken | دفع الترايسبس للأسفل | upper arms | triceps | forearms | cable, band, rope | one arm, reverse-grip, kneeling
wrist curl | Handgelenkcurl | ثني الرسغ | lower arms | forearms | wrist flexors | dumbbell, cable, ez barbell, kettlebell, band | seated, kneeling, one arm, reverse-grip
reverse curl | Reverse Curl | مرجحة معكوسة | lower arms | forearms | biceps, wrist extensors | barbell, dumbbell, ez barbell, cable, band | seated, standing, one arm
farmer's walk | Farmer's Walk | مشية المزارع | lower arms | forearms | traps, core | dumbbell, kettlebell, trap bar, barbell | one arm, slow
squat | Kniebeuge | سكوات | upper legs | quads | glutes, hamstrings, core | body weight, barbell, dumbbell, kettlebell, smith machine, trap bar, cable, stability ball, bosu ball, medicine ball, resistance band | wide stance, single leg, paused, slow, explosive
front squat | Frontkniebeuge | سكوات أمامي | upper legs | quads | glutes, upper back | barbell, dumbbell, kettlebell, olympic barbell, smith machine | paused, slow
split squat | Geteilte Kniebeuge | سكوات منفصل | upper legs | quads | glutes, adductors | body weight, barbell, dumbbell, kettlebell, smith machine, band | paused, slow, explosive
lunge | Ausfallschritt | طعنة | upper legs | glutes | quads, hamstrings | body weight, barbell, kettlebell, medicine ball, smith machine, band, weighted | alternating, slow, explosive
side lunge | Seitlicher Ausfallschritt | طعنة جانبية | upper legs | adductors | glutes, quads | body weight, barbell, dumbbell, kettlebell, band | alternating, paused
step-up | Aufsteigen | الصعود على صندوق | upper legs | quads | glutes, calves | body weight, barbell, kettlebell, weighted, band | alternating, slow, explosive
hip thrust | Hip Thrust | دفع الورك | upper legs | glutes | hamstrings, core | body weight, barbell, dumbbell, smith machine, leverage machine, band, weighted | single leg, paused, slow
deadlift | Kreuzheben | الرفعة المميتة | upper legs | glutes | hamstrings, lower back, traps | dumbbell, kettlebell, trap bar, smith machine, olympic barbell, band, cable | wide stance, single leg, paused
good morning | Good Morning | تمرين الانحناء الأمامي | upper legs | hamstrings | glutes, lower back | barbell, smith machine, band | seated, wide stance, single leg
leg press | Beinpresse | ضغط الساقين | upper legs | quads | glutes, calves | sled machine, leverage machine | wide stance, single leg, lying, seated
leg curl | Beinbeugen | ثني الساقين | upper legs | hamstrings | calves | cable, stability ball, leverage machine, band | seated, standing, single leg
leg extension | Beinstrecken | مد الساقين | upper legs | quads | hip flexors | cable, band, leverage machine | single leg, alternating
hip abduction | Hüftabduktion | إبعاد الورك | upper legs | abductors | glutes | body weight, cable, leverage machine, band | standing, seated, lying
hip adduction | Hüftadduktion | تقريب الورك | upper legs | adductors | groin | body weight, cable, leverage machine, band | standing, lying
calf raise | Wadenheben | رفع السمانة | lower legs | calves | soleus, ankles | body weight, barbell, dumbbell, smith machine, leverage machine, sled machine, cable, band, weighted | seated, single leg, paused, explosive
shin raise | Schienbeinheben | رفع مقدمة القدم | lower legs | shins | ankles | body weight, weighted, band, cable | seated, single leg
calf massage | Wadenmassage | تدليك السمانة | lower legs | calves | soleus | roller | seated, single leg, slow
crunch | Crunch | طحن البطن | waist | abs | obliques | body weight, cable, medicine ball, bosu ball, weighted, leverage machine, band | decline, kneeling, slow, paused
russian twist | Russian Twist | اللف الروسي | waist | obliques | abs, hip flexors | body weight, medicine ball, stability ball, kettlebell, weighted, cable | decline, slow, alternating
side bend | Seitbeuge | الانحناء الجانبي | waist | obliques | lower back | dumbbell, barbell, kettlebell, cable, band, stability ball | seated, one arm
leg raise | Beinheben | رفع الساقين | waist | abs | hip flexors | body weight, weighted, medicine ball, stability ball, band | lying, incline, single leg, slow
wood chop | Holzhacker | تمرين الحطّاب | waist | obliques | shoulders, core | cable, medicine ball, band, kettlebell, dumbbell | kneeling, standing, explosive
side plank | Seitstütz | بلانك جانبي | waist | obliques | shoulders, core | body weight, weighted, stability ball, bosu ball | kneeling, single leg
rollout | Rollout | دحرجة البطن | waist | abs | lats, shoulders | wheel roller, stability ball, barbell | kneeling, standing, slow
neck flexion | Nackenbeugen | ثني الرقبة | neck | levator scapulae | sternocleidomastoid | body weight, weighted, band, cable, leverage machine | seated, lying
neck extension | Nackenstrecken | مد الرقبة | neck | levator scapulae | traps | body weight, weighted, band, cable, leverage machine | seated, lying
ride | Fahrt | ركوب | cardio | cardiovascular system | quads, calves | stationary bike, upper body ergometer | interval, slow
workout | Training | تمرين | cardio | cardiovascular system | glutes, quads, calves | elliptical machine, stepmill machine, skierg machine | interval, slow
jumping jack | Hampelmann | قفز مع فتح الذراعين | cardio | cardiovascular system | calves, shoulders | body weight, weighted, band | slow, interval
high knees | Kniehebelauf | رفع الركبتين بالتناوب | cardio | cardiovascular system | hip flexors, calves | body weight, weighted, band | slow, interval
slam | Slam | ضرب الأرض | cardio | cardiovascular system | shoulders, core | medicine ball, rope | alternating, kneeling, interval
flip | Umwerfen | قلب | cardio | cardiovascular system | glutes, upper back | tire | slow, interval
strike | Schlag | ضربات | cardio | cardiovascular system | shoulders, obliques | hammer | alternating, interval
`;

/** The cells of a table written as text, one record a line. */
export const rowsOf = (table: string): string[][] =>
  table
    .trim()
    .split("\n")
    .map((line) => line.split("|").map((cell) => cell.trim()));

export const listed = (cell = ""): string[] => cell.split(", ").filter(Boolean);
const joined = (...words: (string | undefined)[]) => words.filter(Boolean).join(" ");

/** All combinations of movement, equipment and variation, the plain ones first. */
export function exerciseVariety(): NamedExercise[] {
  const equipment = new Map(rowsOf(EQUIPMENT).map(([value = "", ...names]) => [value, names]));
  const ways = new Map(rowsOf(WAYS).map(([english = "", ...names]) => [english, names]));

  const made = rowsOf(MOVEMENTS).flatMap(([en, de, ar, bodyPart = "", target = "", others, tools, manners]) =>
    ["", ...listed(manners)].flatMap((way, place) =>
      listed(tools).map((tool) => {
        const [toolEnglish, toolGerman, toolArabic] = equipment.get(tool) ?? [];
        const [wayGerman, wayArabic] = ways.get(way) ?? [];
        const exercise: NamedExercise = {
          name: {
            en: joined(toolEnglish, way, en),
            de: joined(de, wayGerman, toolGerman),
            ar: joined(ar, wayArabic, toolArabic),
          },
          bodyPart,
          target,
          secondaryMuscles: listed(others),
          equipment: tool,
        };
        return { place, exercise };
      }),
    ),
  );
  return made.sort((a, b) => a.place - b.place).map(({ exercise }) => exercise);
}
