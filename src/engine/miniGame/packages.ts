/** Loads a part of the mini-game that isn't in its main package. The script at the start of the game defines it. */
declare const loadPackage: (name: string) => Promise<void>;

/** Waits until the package that contains this file has been downloaded. Files in other folders are always there. */
export async function waitForPackageOf(path: string): Promise<void> {
  const folder = path.slice(0, path.indexOf('/'));
  if (folder === 'art' || folder === 'sound') await loadPackage(folder);
}
