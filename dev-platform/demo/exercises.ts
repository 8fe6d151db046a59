import type { Exercise } from "@/domain/records";

// name | German | body part | target | also trained | equipment
const TABLE = `
barbell back squat | Kniebeuge mit Langhantel | upper legs | quads | glutes, hamstrings, core | barbell
barbell full squat | Tiefe Kniebeuge mit Langhantel | upper legs | glutes | quads, hamstrings, calves | barbell
barbell bench press | Bankdrücken | chest | pectorals | triceps, shoulders | barbell
barbell incline bench press | Schrägbankdrücken | chest | pectorals | shoulders, triceps | barbell
barbell close-grip bench press | Enges Bankdrücken | upper arms | triceps | chest, shoulders | barbell
barbell bent over row | Langhantelrudern | back | upper back | biceps, forearms | barbell
barbell curl | Langhantelcurl | upper arms | biceps | forearms | barbell
barbell preacher curl | Scottcurl mit Langhantel | upper arms | biceps | forearms | barbell
barbell wrist curl | Handgelenkcurl | lower arms | forearms | biceps | barbell
barbell glute bridge | Glute Bridge mit Langhantel | upper legs | glutes | hamstrings, core | barbell
barbell lying triceps extension skull crusher | Stirndrücken | upper arms | triceps | forearms | barbell
barbell romanian deadlift | Rumänisches Kreuzheben | upper legs | hamstrings | glutes, lower back | barbell
barbell seated overhead press | Schulterdrücken im Sitzen | shoulders | delts | triceps, upper chest | barbell
barbell shrug | Schulterheben | back | traps | forearms | barbell
barbell standing calf raise | Wadenheben mit Langhantel | lower legs | calves | soleus | barbell
deadlift | Kreuzheben | upper legs | glutes | hamstrings, lower back, traps | barbell
dumbbell bench press | Kurzhantel-Bankdrücken | chest | pectorals | triceps, shoulders | dumbbell
dumbbell incline bench press | Kurzhantel-Schrägbankdrücken | chest | pectorals | shoulders, triceps | dumbbell
dumbbell fly | Fliegende | chest | pectorals | shoulders | dumbbell
dumbbell bent over row | Kurzhantelrudern | back | upper back | biceps, forearms | dumbbell
dumbbell one arm bent-over row | Einarmiges Rudern | back | lats | biceps, upper back | dumbbell
dumbbell biceps curl | Bizepscurl | upper arms | biceps | forearms | dumbbell
dumbbell hammer curl | Hammercurl | upper arms | biceps | forearms | dumbbell
dumbbell lying triceps extension | Trizepsstrecken im Liegen | upper arms | triceps | forearms | dumbbell
dumbbell seated triceps extension | Trizepsstrecken im Sitzen | upper arms | triceps | shoulders | dumbbell
dumbbell front raise | Frontheben | shoulders | delts | upper chest | dumbbell
dumbbell lateral raise | Seitheben | shoulders | delts | traps | dumbbell
dumbbell rear delt raise | Reverse Fly | shoulders | delts | upper back | dumbbell
dumbbell seated shoulder press | Kurzhantel-Schulterdrücken | shoulders | delts | triceps | dumbbell
dumbbell goblet squat | Goblet Squat | upper legs | quads | glutes, core | dumbbell
dumbbell lunge | Ausfallschritt mit Kurzhanteln | upper legs | glutes | quads, hamstrings | dumbbell
dumbbell rear lunge | Ausfallschritt nach hinten | upper legs | glutes | quads, hamstrings | dumbbell
dumbbell romanian deadlift | Rumänisches Kreuzheben mit Kurzhanteln | upper legs | hamstrings | glutes, lower back | dumbbell
dumbbell step-up | Step-up mit Kurzhanteln | upper legs | quads | glutes, calves | dumbbell
dumbbell standing calf raise | Wadenheben mit Kurzhanteln | lower legs | calves | soleus | dumbbell
cable kneeling crunch | Crunch am Kabelzug | waist | abs | obliques | cable
cable lateral raise | Seitheben am Kabelzug | shoulders | delts | traps | cable
cable pulldown | Latzug | back | lats | biceps, forearms | cable
cable pushdown | Trizepsdrücken am Kabelzug | upper arms | triceps | forearms | cable
cable seated row | Rudern am Kabelzug | back | upper back | biceps, lats | cable
cable straight arm pulldown | Überzug am Kabelzug | back | lats | triceps | cable
lever leg extension | Beinstrecker | upper legs | quads | | leverage machine
lever lying leg curl | Beinbeuger im Liegen | upper legs | hamstrings | calves | leverage machine
lever seated calf raise | Wadenheben im Sitzen | lower legs | calves | soleus | leverage machine
pull up | Klimmzug | back | lats | biceps, forearms | body weight
chest dip | Dips | chest | pectorals | triceps, shoulders | body weight
hanging leg raise | Beinheben im Hang | waist | abs | hip flexors | body weight
plank | Unterarmstütz | waist | abs | core, shoulders | body weight
push-up | Liegestütz | chest | pectorals | triceps, shoulders, core | body weight
incline push-up | Erhöhter Liegestütz | chest | pectorals | triceps, shoulders | body weight
decline push-up | Liegestütz mit erhöhten Füßen | chest | pectorals | shoulders, triceps | body weight
diamond push-up | Enger Liegestütz | upper arms | triceps | chest, shoulders | body weight
superman push-up | Superman-Liegestütz | chest | pectorals | triceps, core | body weight
elbow lift - reverse push-up | Umgekehrter Liegestütz | back | upper back | triceps | body weight
bench dip (knees bent) | Trizeps-Dips an der Bank | upper arms | triceps | shoulders | body weight
bodyweight kneeling triceps extension | Trizepsstrecken im Knien | upper arms | triceps | core | body weight
bodyweight standing calf raise | Wadenheben | lower legs | calves | soleus | body weight
crunch floor | Crunch | waist | abs | obliques | body weight
reverse crunch | Umgekehrter Crunch | waist | abs | hip flexors | body weight
dead bug | Toter Käfer | waist | abs | core, hip flexors | body weight
lying leg raise flat bench | Beinheben im Liegen | waist | abs | hip flexors | body weight
mountain climber | Bergsteiger | cardio | cardiovascular system | core, shoulders | body weight
jump squat | Sprungkniebeuge | upper legs | quads | glutes, calves | body weight
walking lunge | Ausfallschritte im Gehen | upper legs | glutes | quads, hamstrings | body weight
low glute bridge on floor | Glute Bridge | upper legs | glutes | hamstrings | body weight
glute bridge march | Glute Bridge im Wechsel | upper legs | glutes | hamstrings, core | body weight
burpee | Burpee | cardio | cardiovascular system | chest, quads, core | body weight
jump rope | Seilspringen | cardio | cardiovascular system | calves, shoulders | rope
stationary bike run | Ergometer | cardio | cardiovascular system | quads, calves | stationary bike
kettlebell swing | Kettlebell-Schwung | upper legs | glutes | hamstrings, lower back | kettlebell
kettlebell turkish get up | Türkisches Aufstehen | waist | abs | shoulders, glutes | kettlebell
band pull apart | Band auseinanderziehen | shoulders | delts | upper back | band
band squat | Kniebeuge mit Band | upper legs | quads | glutes | band
neck side stretch | Nackendehnung | neck | levator scapulae | traps | body weight
stability ball crunch | Crunch auf dem Gymnastikball | waist | abs | obliques | stability ball
`;

const slugOf = (name: string) => name.replace(/[^a-z]+/g, "-").replace(/^-|-$/g, "");

/** The exercise library: all that the program templates name, and some more. */
export const EXERCISES: (Exercise & { id: string })[] = TABLE.trim()
  .split("\n")
  .map((line) => {
    const [name = "", german, bodyPart, target, others = "", equipment = ""] = line
      .split("|")
      .map((cell) => cell.trim());
    return {
      id: `exercise-${slugOf(name)}`,
      name: { en: name, de: german },
      bodyPart,
      target,
      secondaryMuscles: others ? others.split(", ") : [],
      equipment,
      imageUrl: `/exercises/images/${slugOf(name)}.png`,
      gifUrl: null,
      instructions: {
        en: [
          "Set yourself up and breathe in.",
          `Move with control and feel your ${target}.`,
          "Breathe out on the way back.",
        ],
        de: [
          "Geh in die Ausgangsposition und atme ein.",
          "Beweg dich ruhig und ohne Schwung.",
          "Atme auf dem Rückweg aus.",
        ],
      },
    };
  });
