declare module "*.css";
declare module "*.ttf" {
  const face: number;
  export default face;
}
declare module "*.wav" {
  const sound: number;
  export default sound;
}
declare module "*.png" {
  const picture: number;
  export default picture;
}
