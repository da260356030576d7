/*
 * Bundles the services and managers of the passes into one object.
 */
import { BountyManager } from './bounty/BountyManager.ts';
import { bountyService } from './bounty/bountyService.ts';
import { QslManager } from './season/QslManager.ts';
import { qslService } from './season/qslService.ts';

/**
 * Each call creates new managers but returns the same service objects.
 */
export const createPasses = () => ({
  qslService,
  qslManager: new QslManager(),
  bountyService,
  bountyManager: new BountyManager(),
});
