import { TownBaseManager } from './TownBaseManager.ts';
import '../banner.ts';
import '../look.ts';
import { townService } from './townService.ts';

/** The single instances of the town. */
export const createTown = () => ({
  townService,
  townBaseManager: new TownBaseManager(),
});
