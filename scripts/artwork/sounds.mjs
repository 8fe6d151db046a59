// Writes the three short sounds of the app: `node scripts/artwork/sounds.mjs`.
import { writeAsset } from "./lib.mjs";

const RATE = 44_100;

/** A struck note: it starts at once and rings out. Overtones make it wooden rather than electric. */
const note = ({ at = 0, pitch, ring, volume }) => {
  const partials = [
    [1, 1],
    [2.01, 0.35],
    [3.9, 0.12],
  ];
  return (time) => {
    const age = time - at;
    if (age < 0) return 0;
    const attack = Math.min(1, age / 0.002);
    const sum = partials.reduce(
      (total, [ratio, share]) =>
        total + share * Math.sin(2 * Math.PI * pitch * ratio * age) * Math.exp((-age * ratio) / ring),
      0,
    );
    return volume * attack * sum;
  };
};

const SOUNDS = {
  tick: { length: 0.05, notes: [note({ pitch: 1650, ring: 0.007, volume: 0.3 })] },
  "message-sent": {
    length: 0.32,
    notes: [
      note({ pitch: 587, ring: 0.05, volume: 0.28 }),
      note({ at: 0.07, pitch: 880, ring: 0.06, volume: 0.28 }),
    ],
  },
  "message-received": {
    length: 0.5,
    notes: [
      note({ pitch: 784, ring: 0.07, volume: 0.28 }),
      note({ at: 0.11, pitch: 659, ring: 0.1, volume: 0.3 }),
    ],
  },
};

/** One channel, 16 bits. */
function wave({ length, notes }) {
  const count = Math.round(length * RATE);
  const file = Buffer.alloc(44 + count * 2);
  file.write("RIFF", 0);
  file.writeUInt32LE(36 + count * 2, 4);
  file.write("WAVEfmt ", 8);
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(RATE, 24);
  file.writeUInt32LE(RATE * 2, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write("data", 36);
  file.writeUInt32LE(count * 2, 40);
  for (let index = 0; index < count; index++) {
    const time = index / RATE;
    const fadeOut = Math.min(1, (length - time) / 0.01);
    const level = fadeOut * notes.reduce((sum, play) => sum + play(time), 0);
    file.writeInt16LE(Math.round(Math.max(-1, Math.min(1, level)) * 32_767), 44 + index * 2);
  }
  return file;
}

for (const [name, sound] of Object.entries(SOUNDS)) writeAsset(`assets/sounds/${name}.wav`, wave(sound));
