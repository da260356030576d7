import { inRealTime } from '../clock.ts';

interface Folder {
  name: string;
  load: () => Promise<unknown>;
  loading: Promise<unknown> | null;
}

const folders: Folder[] = [];

/**
 * Says what code stands behind a bundle, or behind a part of one ("ui_game_base://hzxl"):
 * `bundle('ui_hall', () => import('./hall/layouts.ts'))`. The folder registers its assets as it loads, once, when
 * something in the bundle is first asked for. Without `load` there is nothing to load.
 */
export function bundle(name: string, load: () => Promise<unknown> = async () => {}): void {
  folders.push({ name, load, loading: null });
}

bundle('resources');

/** Loads all that stands behind a bundle's name or an address. Rejects when there is nothing or a folder fails. */
export async function openBundle(address: string): Promise<void> {
  const behind = folders.filter(({ name }) => address === name || holds(name, address));
  if (!behind.length) throw new Error(`nothing stands behind ${address}`);
  await Promise.all(
    behind.map((folder) => {
      folder.loading ??= inRealTime(folder.load()).catch((error) => {
        folder.loading = null;
        throw error;
      });
      return folder.loading;
    }),
  );
}

function holds(name: string, address: string): boolean {
  return address.startsWith(`${name}://`) || (name.includes('://') && address.startsWith(`${name}/`));
}
