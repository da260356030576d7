import { GameScence } from '../../core/constants/GameScence.ts';
import { app } from '../../engine/app.ts';
import { downloadAhead } from '../../engine/assets/importDownloaded.ts';
import { isPlainBrowser } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { entriesByScene } from '../../table/table.ts';

/**
 * Downloads the scripts of a game's table, so that it opens quickly on a slow connection. They only run when the table
 * opens, because that would make weak phones stutter. Native apps and mini-games have their own way to get these files.
 */
export async function downloadTable(gameId: number): Promise<void> {
  if (!isPlainBrowser()) return;

  const tables = entriesByScene[GameScence[gameId] ?? ''] ?? [];
  const load = () => [
    import('./matching/windows.ts'),
    ...tables.map(({ load }) => load()),
    import('../../engine/view/space/SpacePainter.ts'),
    import('../../table/screens/windows.ts'),
  ];

  // A download over a lost connection may never end, and the table would wait for it.
  const download = new AbortController();
  const stopListening = app.connected.on(() => download.abort());
  try {
    await downloadAhead(load, download.signal);
  } catch (error) {
    // The table itself requests again what is missing.
    log.warn('the table of game', gameId, 'is not downloaded yet', error);
  }
  stopListening();
}
