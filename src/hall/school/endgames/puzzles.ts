import { EndgameManager } from './levels/EndgameManager.ts';
import { CanjuData } from './service/CanjuData.ts';
import { CanjuHttp } from './service/CanjuHttp.ts';
import { CanjuManager } from './service/CanjuManager.ts';
import { createCanjuService } from './service/CanjuService.ts';

/** Creates the single instances for the endgame puzzles. */
export const createPuzzleServices = () => ({
  canjuHttp: new CanjuHttp(),
  canjuService: createCanjuService(),
  canjuData: new CanjuData(),
  canjuManager: new CanjuManager(),
  endgameManager: new EndgameManager(),
});
