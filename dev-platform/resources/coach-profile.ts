import { z } from "zod";
import { bodyOf, type Platform, type Request, refuse, signedIn, wrapped } from "../app";
import { createMedia } from "../media";
import { peopleOf } from "../people";
import { text } from "../shapes";
import { coachProfilesOf } from "./coaches";

const texts = z.array(text);
const profileSchema = z
  .strictObject({
    coachBio: z.string().nullable(),
    coachBrandName: z.string().nullable(),
    coachBrandTagline: z.string().nullable(),
    coachSpecialties: texts,
    coachLanguages: texts,
    coachCertifications: texts,
    coachLocation: z.string().nullable(),
    coachSessionMode: z.enum(["online", "in_person", "hybrid"]).nullable(),
    coachPricePerSession: z.number().nonnegative().nullable(),
    coachExperience: z.number().nonnegative().nullable(),
    coachIsVisible: z.boolean(),
    isGlobalCoach: z.boolean(),
  })
  .partial();

const pictureSchema = z.object({ imageBase64: text });

/** What a coach tells the directory about themselves. */
export function registerCoachProfile({ api, store, accounts }: Platform): void {
  const people = peopleOf(store);
  const profiles = coachProfilesOf(store);
  const media = createMedia(store);

  const ownProfile = (c: Request) => {
    const id = signedIn(c);
    if (people.get(id)?.role !== "coach") refuse(403, "Only coaches have such a profile", "FORBIDDEN");
    return profiles.get(id) ?? profiles.put({ id });
  };
  const answer = (id: string) => {
    const { name, image = null } = accounts.get(id) ?? {};
    return wrapped({ ...profiles.get(id), id, name, image });
  };

  api.get("/coaches/profile", (c) => c.json(answer(ownProfile(c).id)));

  api.patch("/coaches/profile", async (c) => {
    const { id } = ownProfile(c);
    profiles.update(id, await bodyOf(c, profileSchema));
    return c.json(answer(id));
  });

  api.post("/coaches/gallery", async (c) => {
    const { id } = ownProfile(c);
    const photo = media.keep((await bodyOf(c, pictureSchema)).imageBase64);
    profiles.update(id, { coachGallery: [...(profiles.get(id)?.coachGallery ?? []), photo] });
    return c.json(answer(id));
  });

  api.delete("/coaches/gallery", async (c) => {
    const { id, coachGallery } = ownProfile(c);
    const { url } = await bodyOf(c, z.object({ url: text }));
    if (!coachGallery?.includes(url)) refuse(404, "There is no such photo", "NOT_FOUND");
    profiles.update(id, { coachGallery: coachGallery?.filter((photo) => photo !== url) });
    media.forget(url);
    return c.json(answer(id));
  });

  api.post("/coaches/certifications/image", async (c) => {
    const { id, coachCertifications } = ownProfile(c);
    const { name, imageBase64 } = await bodyOf(c, pictureSchema.extend({ name: text }));
    if (!coachCertifications?.includes(name)) refuse(404, "There is no such certificate", "NOT_FOUND");
    const before = profiles.get(id)?.coachCertificationImages;
    media.forget(before?.[name]);
    profiles.update(id, { coachCertificationImages: { ...before, [name]: media.keep(imageBase64) } });
    return c.json(answer(id));
  });

  api.delete("/coaches/certifications/image", async (c) => {
    const { id, coachCertificationImages } = ownProfile(c);
    const { name } = await bodyOf(c, z.object({ name: text }));
    const { [name]: picture, ...others } = coachCertificationImages ?? {};
    if (!picture) refuse(404, "There is no such photo", "NOT_FOUND");
    profiles.update(id, { coachCertificationImages: others });
    media.forget(picture);
    return c.json(answer(id));
  });
}
