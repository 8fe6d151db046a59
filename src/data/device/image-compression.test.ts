import { compressImageToDataUrl } from "./image-compression";

const mockPicture = { width: 0, height: 0, bytesPerPixel: 0 };
let mockSaved = "";

jest.mock("@/platform/pictures/image-file", () => ({
  loadImage: async (_uri: string, size = mockPicture) => ({
    width: size.width,
    height: size.height,
    saveJpeg: async (quality: number) => {
      mockSaved = `${size.width} × ${size.height} at ${quality}`;
      const bytes = size.width * size.height * mockPicture.bytesPerPixel * quality;
      return { uri: "file:///small.jpg", base64: "A".repeat(Math.ceil(bytes / 3) * 4) };
    },
  }),
}));

const picked = { uri: "file:///photo.jpg" };

test.each([
  ["a small one keeps its size", [600, 800, 1], {}, "600 × 800 at 0.82"],
  ["a camera's photo gets smaller", [4000, 3000, 0.5], {}, "1600 × 1200 at 0.82"],
  ["a detailed one is saved worse first", [4000, 3000, 1.2], {}, "1600 × 1200 at 0.62"],
  ["then smaller", [4000, 3000, 1.9], {}, "1280 × 960 at 0.62"],
  ["a portrait for a small place", [3000, 4000, 0.5], { maxDimension: 400 }, "300 × 400 at 0.82"],
  ["nothing fits: the smallest has to do", [4000, 3000, 1], { maxBytes: 1000 }, "800 × 600 at 0.52"],
])("%s", async (_, [width = 0, height = 0, bytesPerPixel = 0], limits, expected) => {
  Object.assign(mockPicture, { width, height, bytesPerPixel });
  expect(await compressImageToDataUrl(picked, limits)).toMatch(/^data:image\/jpeg;base64,A/);
  expect(mockSaved).toBe(expected);
});

test("no picture gives an empty text, one without content fails", async () => {
  expect(await compressImageToDataUrl(null)).toBe("");
  Object.assign(mockPicture, { width: 10, height: 10, bytesPerPixel: 0 });
  await expect(compressImageToDataUrl(picked)).rejects.toThrow("Failed to read image");
});
