/*
 * Maps the path `/tt` to a handler that creates a `BattleLink`.
 */
import type { Lines } from '../HallServer.ts';
import { BattleLink } from './BattleLink.ts';

export const lines: Lines = { '/tt': (hall, socket) => void new BattleLink(hall, socket) };
