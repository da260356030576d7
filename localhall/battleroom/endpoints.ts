/*
 * Hands each socket that arrives at `/tt` to a new `BattleLink`.
 */
import type { Endpoints } from '../HallServer.ts';
import { BattleLink } from './BattleLink.ts';

export const endpoints: Endpoints = { '/tt': (hall, socket, host) => void new BattleLink(hall, socket, host) };
