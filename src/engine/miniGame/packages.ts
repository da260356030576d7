/** Loads a part of the mini-game that isn't in its main package. The script at the start of the game defines it. */
declare const loadPackage: (name: string) => Promise<void>;

/** The folders that are packages of their own. Files in all others are always there. */
const PACKAGE = /^(hall|tables|art|sound)\//;

/** Waits until the package that contains this file has been downloaded. */
export async function waitForPackageOf(path: string): Promise<void> {
  const name = PACKAGE.exec(path)?.[1];
  if (name) await loadPackage(name);
}
