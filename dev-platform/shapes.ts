// Schemas that several resources share.
import { z } from "zod";

/** A day: the first ten characters of whatever date was sent. */
export const day = z
  .string()
  .regex(/^\d{4}-\d{2}-\d{2}/, "is no day")
  .transform((date) => date.slice(0, 10));

/** A number, or a number as text; an empty text is none. It is stored as sent, so readers have to handle both. */
export const numeric = z
  .union([z.number(), z.string().regex(/^\s*(-?\d+(\.\d+)?)?\s*$/, "is no number")])
  .nullable();

export const count = z.coerce.number().int().nonnegative();

export const text = z.string().trim().min(1);

export const macros = {
  calories: numeric.optional(),
  protein: numeric.optional(),
  carbs: numeric.optional(),
  fat: numeric.optional(),
};

/** A name by language, or plain. */
export const localizedText = z.union([z.string(), z.record(z.string(), z.string().nullable())]);

/** One value or a repeated parameter, as a list. */
export const listOf = (item: z.ZodType<string>) => z.union([item.transform((one) => [one]), z.array(item)]);

/** Fields that a request body doesn't set. */
type Given = "id" | "localId" | "createdById" | "createdAt" | "updatedAt" | "local";

/**
 * The fields that a request body may set: all but the `Others`. A schema drops fields that it doesn't name, although
 * the response reports success; with `satisfies` a forgotten field is a type error.
 */
export type FieldsOf<Item, Others extends keyof Item = never> = Record<
  Exclude<keyof Item, Given | Others>,
  z.ZodType
>;
