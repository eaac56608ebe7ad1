import { dayTimestamps } from './admin-user-games.component';

it("gives each day of the games once, by the clocks of the pupil's school", () => {
  const at = (hour: number) => ({ createdAt: Date.UTC(2026, 2, 10, hour) / 1000 });
  // In Auckland, 13 hours ahead, the 11th begins at 11:00 UTC.
  const midnights = [Date.UTC(2026, 2, 10, 11), Date.UTC(2026, 2, 9, 11)].map((ms) => ms / 1000);
  expect(dayTimestamps([at(12), at(10), at(20), at(1)], 'Pacific/Auckland')).toEqual(midnights);
});
