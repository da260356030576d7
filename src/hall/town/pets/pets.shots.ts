import { enterTown, inTown } from '../../../demo/enterTown.ts';
import { openForm } from '../../../demo/shots.ts';
import { townService } from '../service/townService.ts';
import type { UiPet } from './UiPet.ts';

/** Opens the window with the three pets: one without power, one at a middle level, and one at the highest level. */
async function openPets(): Promise<UiPet> {
  await enterTown();

  const pet_info = [
    { pet_id: 1, lock_state: 1, grade: 1, experience: 0, power_time: 0 },
    { pet_id: 2, lock_state: 1, grade: 5, experience: 180, power_time: 15_000 },
    { pet_id: 3, lock_state: 1, grade: 10, experience: 0, power_time: 400_000 },
  ];

  townService.getPetList = async () => ({ ret: 1, pet_info, free_power: 0 });
  return (await openForm('UiPet'))!;
}

export const shots = {
  UiPet: openPets,
  petSkills: async () => {
    const form = await openPets();
    await form.wait(0.5);
    for (const card of form.cards) card.showTip();
  },
  petsLocked: inTown('UiPet'),
};
