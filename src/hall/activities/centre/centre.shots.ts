/*
 * Enters the hall first, then requests the center's lists and hands them to the form; if no lists
 * arrive, no form opens.
 */
import { enterHall } from '../../../demo/enterHall.ts';
import { hub } from '../../../hub.ts';
import { showForm } from '../../../ui/forms/showForm.ts';

/** Opens the activity center with this activity selected. */
export const inCentre = (actId?: number) => async () => {
  await enterHall();
  const lists = await hub.activityManager.getActivityCenterList();
  if (lists) showForm('UiActMain', { ...lists, default_actid: actId });
};

export const shots = { UiActMain: inCentre() };
