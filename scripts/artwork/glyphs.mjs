// Writes the outlines of every icon that the app draws: `node scripts/artwork/glyphs.mjs`.
// A glyph is named after its Material icon and style; "Apple" and "Google" are brand marks.
import { copyFileSync, readFileSync } from "node:fs";
import { fromRoot, writeModule } from "./lib.mjs";

const NAMES = `
  AccessibilityOutlined AccountBalanceOutlined AccountCircleOutlined AddCircleOutlined AddOutlined
  AirOutlined ApartmentOutlined Apple ArrowBack ArrowBackOutlined ArrowForward ArrowForwardOutlined
  AssignmentOutlined AttachMoneyOutlined AutoAwesomeOutlined AutorenewOutlined BackspaceOutlined
  BakeryDiningOutlined BarChartOutlined BatteryFullOutlined BedtimeOutlined BiotechOutlined BlockOutlined
  BloodtypeOutlined BoltOutlined BookmarkOutlined BugReportOutlined CakeOutlined CalculateOutlined
  CalendarMonthOutlined CalendarTodayOutlined CampaignOutlined ChatBubbleOutlined ChatOutlined Check
  CheckBoxOutlined CheckCircle CheckCircleOutlined CheckOutlined ChevronLeftOutlined ChevronRightOutlined
  CircleOutlined CloseOutlined CloudDownloadOutlined CloudUploadOutlined CoPresentOutlined ContentCopy
  ContentCopyOutlined CookieOutlined CreditCardOutlined DarkModeOutlined DeleteOutlined
  DeviceThermostatOutlined DiamondOutlined DirectionsBikeOutlined DirectionsRunOutlined
  DirectionsWalkOutlined DocumentScannerOutlined DownloadOutlined DragHandleOutlined
  DragIndicatorOutlined EditOutlined EggOutlined EmojiEventsOutlined EmojiFoodBeverageOutlined
  EnergySavingsLeafOutlined ErrorOutlined EuroOutlined EventAvailableOutlined FavoriteBorderOutlined
  FavoriteOutlined FeedbackOutlined FileCopyOutlined FilterAltOutlined FitnessCenterOutlined FlagOutlined
  FlashOnOutlined FolderCopyOutlined Google GpsFixedOutlined GrainOutlined GrassOutlined GridViewOutlined
  GroupsOutlined HelpOutlined HistoryOutlined HomeOutlined HourglassEmptyOutlined ImageOutlined
  InfoOutlined Inventory2Outlined InventoryOutlined KebabDiningOutlined KeyboardArrowDownOutlined
  KeyboardArrowDownRounded KeyboardArrowLeftOutlined KeyboardArrowRightOutlined KeyboardArrowUpOutlined
  KeyboardArrowUpRounded LightModeOutlined LightbulbOutlined LinkOffOutlined LinkOutlined ListOutlined
  LocalCafeOutlined LocalDrinkOutlined LocalFireDepartmentOutlined LockOutlined LogoutOutlined
  LunchDiningOutlined MailOutlined MedicationOutlined MenuBookOutlined MenuRounded MicOutlined
  MonitorHeartOutlined MonitorWeightOutlined MoreHorizOutlined MusicNoteOutlined
  NotificationsActiveOutlined NotificationsOutlined OpenInNew OpenInNewOutlined PaletteOutlined
  PendingOutlined PercentOutlined PersonAddOutlined PersonOutlined PersonRemoveOutlined
  PhoneIphoneOutlined PhotoCameraOutlined PlaceOutlined PlayArrowOutlined PlayCircleOutlined PoolOutlined
  PowerOutlined PsychologyOutlined Public PublicOutlined QrCode2Outlined QrCodeScannerOutlined
  RamenDiningOutlined ReceiptOutlined RefreshOutlined RemoveOutlined RestaurantOutlined
  RocketLaunchOutlined RoomServiceOutlined ScheduleOutlined SchoolOutlined ScienceOutlined SearchOutlined
  SelfImprovementOutlined Send SendOutlined SentimentNeutralOutlined SentimentSatisfiedAltOutlined
  SetMealOutlined SettingsOutlined ShareOutlined ShoppingCartOutlined ShowChartOutlined
  SignalCellularAltOutlined SoupKitchenOutlined SpaOutlined SsidChartOutlined StairsOutlined Star
  StarOutlined StopCircleOutlined StorageOutlined StorefrontOutlined StraightenOutlined SupportOutlined
  SwapHorizOutlined SyncOutlined TableRowsOutlined TextFieldsOutlined ThumbUpOutlined TimerOutlined
  TranslateOutlined TrendingDownOutlined TrendingUpOutlined TuneOutlined UmbrellaOutlined UndoOutlined
  UnfoldMoreOutlined UploadOutlined VerifiedOutlined VerifiedUserOutlined ViewKanbanOutlined Visibility
  VisibilityOff VisibilityOffOutlined VisibilityOutlined VpnKeyOutlined WarningOutlined WaterDropOutlined
  WaterDropTwoTone WbTwilightOutlined WifiOutlined WineBarOutlined WorkspacePremiumOutlined
`;

const STYLES = { Outlined: "outlined", Rounded: "round", TwoTone: "two-tone" };
const BRANDS = ["Apple", "Google"];

const MATERIAL = "node_modules/@material-design-icons/svg";
const BRAND_MARKS = "node_modules/simple-icons";

const fileOf = (name) => {
  if (BRANDS.includes(name)) return `${BRAND_MARKS}/icons/${name.toLowerCase()}.svg`;
  const [, icon, style] = name.match(/^(.+?)(Outlined|Rounded|TwoTone)?$/);
  const words = icon.match(/[A-Z][a-z]*|\d+/g);
  return `${MATERIAL}/${style ? STYLES[style] : "filled"}/${words.join("_").toLowerCase()}.svg`;
};

const attribute = (tag, name) => tag.match(new RegExp(`\\s${name}="([^"]*)"`))?.[1];

const shapesOf = (name) => {
  const svg = readFileSync(fromRoot(fileOf(name)), "utf8");
  const tags = svg.match(/<(?!\/|svg|title)[^>]+>/g);
  return tags.map((tag) => {
    const type = tag.match(/^<(\w+)/)[1];
    const fields = { path: ["d", "opacity"], circle: ["cx", "cy", "r", "opacity"] }[type];
    if (!fields) throw new Error(`${name} holds a <${type}>, which icons can't draw`);
    const values = fields.map((field) => [field, attribute(tag, field)]).filter(([, value]) => value);
    return { type, ...Object.fromEntries(values) };
  });
};

const names = NAMES.trim().split(/\s+/);

await writeModule(
  "src/ui/artwork/glyph-shapes.ts",
  `// Written by scripts/artwork/glyphs.mjs.

/** One filled shape on the 24 by 24 grid. Two-tone icons thin out their inner shapes by \`opacity\`. */
export type GlyphShape = { readonly opacity?: string } & (
  | { readonly type: "path"; readonly d: string }
  | { readonly type: "circle"; readonly cx: string; readonly cy: string; readonly r: string }
);

export type GlyphName = ${names.map((name) => JSON.stringify(name)).join(" | ")};

export const GLYPH_SHAPES: Readonly<Record<GlyphName, readonly GlyphShape[]>> = ${JSON.stringify(
    Object.fromEntries(names.map((name) => [name, shapesOf(name)])),
  )};
`,
);

copyFileSync(fromRoot(`${MATERIAL}/LICENSE`), fromRoot("assets/licences/material-icons.txt"));
copyFileSync(fromRoot(`${BRAND_MARKS}/LICENSE.md`), fromRoot("assets/licences/brand-marks.md"));
