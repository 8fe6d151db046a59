let path = "/";

/** Keeps the path of the screen that the user is on; reports and logs name it. */
export function rememberRoutePath(next: string | null | undefined): void {
  path = next || "/";
}

export const currentRoutePath = (): string => path;
