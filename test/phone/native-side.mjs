// Reads from the installed packages which native modules, functions and views the Android app has.
import { execFileSync } from "node:child_process";
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { bin, ROOT } from "../../scripts/lib/run.mjs";

function autolinking(command) {
  const options = { cwd: ROOT, maxBuffer: 1e9, stdio: ["ignore", "pipe", "ignore"] };
  const question = [command, "--platform", "android", "--json"];
  return JSON.parse(execFileSync(bin("expo-modules-autolinking"), question, options));
}

/** The modules with their functions, and the names of the views. */
export function readNativeSide() {
  const linked = Object.values(autolinking("react-native-config").dependencies);
  const reactNative = join(ROOT, "node_modules/react-native");
  const packages = [
    {
      native: [join(reactNative, "ReactAndroid/src/main"), join(reactNative, "ReactCommon/react")],
      scripts: join(reactNative, "src/private"),
    },
    ...linked
      .filter(({ platforms }) => platforms.android)
      .map(({ platforms, root }) => ({
        native: [platforms.android.sourceDir, join(root, "cpp")],
        scripts: join(root, "src"),
      })),
  ];
  const turboModules = {};
  const views = ["RCTRawText", "RCTVirtualText"]; // Fabric's own: no view manager stands behind them.
  for (const { native, scripts } of packages) {
    const texts = native.flatMap((folder) => textsBelow(folder, /\.(kt|java|h|cpp)$/));
    const all = texts.join("\n");
    for (const text of texts)
      if (/View(Group)?Manager|FabricNameComponentMapping/.test(text))
        views.push(...matches(text, /"([A-Z]\w+)"/g));
    for (const spec of textsBelow(scripts, /^Native\w+(?<!IOS)\.(ts|tsx|js)$/)) {
      const name = spec.match(/TurboModuleRegistry\s*\.get(?:Enforcing)?<Spec>\(\s*['"](\w+)['"]/)?.[1];
      if (!name) continue;
      // Either the class names the module or it extends the class generated for it.
      const short = name.replace(/^Native|(Cxx|Module)$/g, "");
      const installed = new RegExp(`"${name}"|\\bNative${short}(Android|Module|Cxx)*Spec\\b`).test(all);
      turboModules[name] = { installed, functions: specFunctions(spec) };
    }
  }
  const expoModules = {};
  for (const { projects = [] } of autolinking("resolve").modules)
    for (const { sourceDir, modules = [] } of projects) {
      const texts = textsBelow(sourceDir, /\.kt$/);
      for (const { classifier } of modules) {
        const module = texts.find((text) => new RegExp(`class ${classifier.split(".").pop()}\\b`).test(text));
        if (module) expoModules[expoName(module, texts) ?? classifier] = expoModule(module);
      }
    }
  // What the app's own module changes before React starts.
  const start = textsBelow(join(ROOT, "modules"), /Package\.java$/).join("\n");
  const [crash, crashDelay = 0] =
    start.match(/onReactInstanceException\([^}]*throw [^}]*\}(?:, (\d+)\))?/) ?? [];
  return {
    turboModules,
    expoModules,
    views: [...new Set(views)],
    followsPhonesLanguage: start.includes("FORCE_RTL_FOR_TESTING"),
    endsAfterErrors: Boolean(crash),
    crashDelay: Number(crashDelay),
  };
}

function expoName(module, texts) {
  const [, literal, constant] = module.match(/\bName\(\s*(?:name\s*=\s*)?(?:"([^"]+)"|(\w+))/) ?? [];
  if (!constant) return literal;
  return texts
    .map((text) => text.match(new RegExp(`\\bval ${constant}\\b[^=\\n]*=\\s*"([^"]+)"`))?.[1])
    .find(Boolean);
}

function expoModule(text) {
  const members = {};
  const declared =
    /\b(Function|AsyncFunction|Property|Constant|Class|StaticFunction|StaticAsyncFunction)(?:<[^>]*>+)?\(\s*(?:name = )?(?:"([^"]*)"|(\w+)::class)/g;
  for (const [, kind, name, type] of text.matchAll(declared)) members[name ?? type] ??= { kind };
  // A function's parameters stand at the head of its lambda: { name: Type, … ->
  const functions =
    /\b(?:AsyncFunction|Function)(?:<[^>]*>+)?\(\s*(?:name = )?"([^"]+)"(?:,[^)]*)?\)\s*(?:SuspendBody|Coroutine|Queue\([^)]*\))?\s*(?:<[^>{]*>+)?\s*\{/g;
  for (const match of text.matchAll(functions)) {
    const head = text.slice(match.index + match[0].length).match(/^([^(){}]*?)->/);
    members[match[1]].parameters = splitAtCommas(head?.[1] ?? "")
      .map((parameter) => parameter.split(/:(.*)/s).map((part) => part.trim()))
      .filter(([, type]) => type && type !== "Promise")
      .map(([name, type]) => ({ name, type }));
  }
  return {
    members,
    hasView: /\bView\(/.test(text),
    hasConstants: /\bConstants\s*[({]/.test(text), // Their names are put together elsewhere.
    properties: matches(text, /Prop(?:Group)?(?:<[^(]*>)?\(\s*"(\w+)"/g),
    events: matches(text, /"(on[A-Z]\w+)"/g),
  };
}

/** For each function of a module's specification: how many arguments it takes, and whether it gives a promise. */
function specFunctions(text) {
  const functions = {};
  const bare = text.replace(/\/\*[\s\S]*?\*\//g, "").replace(/\/\/.*$/gm, "");
  const start = bare.search(/interface Spec\b/);
  const body = insideBrackets(bare, bare.indexOf("{", start));
  let depth = 0;
  for (let at = 0; at < body.length; at++) {
    const member = depth === 0 && body.slice(at).match(/^(?:\+|readonly\s+)?\b(\w+)\??\s*:?\s*\(/);
    if (member && !/\w/.test(body[at - 1] ?? "")) {
      const open = at + member[0].length - 1;
      const parameters = insideBrackets(body, open);
      at = open + parameters.length + 1;
      const promised = /^\)\s*(=>|:)\s*Promise\b/.test(body.slice(at));
      functions[member[1]] = { count: splitAtCommas(parameters).length, promised };
    } else if ("({[".includes(body[at])) depth++;
    else if (")}]".includes(body[at])) depth--;
  }
  return functions;
}

function insideBrackets(text, open) {
  let depth = 0;
  for (let at = open; at < text.length; at++) {
    if ("({[".includes(text[at])) depth++;
    if (")}]".includes(text[at]) && --depth === 0) return text.slice(open + 1, at);
  }
  return "";
}

function splitAtCommas(text) {
  const parts = [""];
  let depth = 0;
  for (const letter of text.replaceAll("=>", "→")) {
    if ("<({[".includes(letter)) depth++;
    if (">)}]".includes(letter)) depth--;
    if (letter === "," && depth === 0) parts.push("");
    else parts[parts.length - 1] += letter;
  }
  return parts.filter((part) => part.trim());
}

const matches = (text, pattern) => [...text.matchAll(pattern)].map(([, found]) => found);

function textsBelow(folder, pattern) {
  let entries = [];
  try {
    entries = readdirSync(folder, { withFileTypes: true });
  } catch {
    return []; // Not every package has each of the folders.
  }
  return entries.flatMap((entry) => {
    const path = join(folder, entry.name);
    if (entry.isDirectory())
      return /^(test|tests|androidTest|node_modules|build)$/.test(entry.name)
        ? []
        : textsBelow(path, pattern);
    return pattern.test(entry.name) ? [readFileSync(path, "utf8")] : [];
  });
}
