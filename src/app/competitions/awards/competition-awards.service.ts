/*
 * Fetches the group and user scores of a battle, turns them into podiums and lays these out as
 * slides. `generatePowerPoint` builds on `createBattlePresentation`, which builds on
 * `loadPodiumData`; the ceremony on the screen calls `loadPodiumData` directly. No result is kept
 * here, so each call goes to the API again.
 */
import { inject, Service } from '@angular/core';
import { GroupFormatter } from '#app/competitions/group-formatter';
import { PowerPointService } from '#app/competitions/slides/power-point.service';
import {
  battleIconPath,
  battleNameStyle,
  type SlideDeck,
  type SlideElement,
} from '#app/competitions/slides/slide-deck';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { awardBackgrounds, getPodiumElements, getPodiumResults, type Podiums } from './ceremony';

/** Finds the winners of a battle, and makes the deck of its ceremony. */
@Service()
export class CompetitionAwardsService {
  private readonly api = inject(CompetitionApi);
  private readonly names = inject(GroupFormatter);
  private readonly powerPointService = inject(PowerPointService);

  async loadPodiumData({ id, startTs, endTs }: Competition): Promise<Podiums> {
    // The users are asked for only once the groups have come. If either request fails, the whole
    // promise rejects, so no half-filled podium comes out.
    const groups = await this.api.getRecurringGroupScores(id, startTs, endTs);
    const users = await this.api.getRecurringUserScores(id, startTs, endTs);
    // Drops the rows without points before the podium is made: of the totals 5, 0 and 3, two rows
    // remain. With fewer scorers than places, nobody gets a place for nothing.
    const named = <Row extends { total: number }>(rows: Row[], nameOf: (row: Row) => string) =>
      rows.filter(({ total }) => total > 0).map((row) => ({ ...row, displayName: nameOf(row) }));
    return {
      podiumGroups: getPodiumResults(
        named(groups.results, (row) => this.names.getGroupDisplayName(row)),
        'userAvg',
      ),
      podiumUsers: getPodiumResults(
        named(users.results, (row) => this.names.getPlayerName(row)),
        'total',
      ),
    };
  }

  async createBattlePresentation(competition: Competition): Promise<SlideDeck> {
    const { podiumGroups, podiumUsers } = await this.loadPodiumData(competition);
    const name = { ...battleNameStyle, text: competition.name, h: '10%' } as const;
    // What lies on each of the five backgrounds.
    const elements: SlideElement[][] = [
      [],
      [],
      [
        { type: 'svgImg', path: battleIconPath(competition), x: '25%', y: '25%', w: '5.6%', h: '10%' },
        { ...name, x: '32%', y: '25%', w: '45%' },
        ...getPodiumElements(podiumGroups, podiumGroups.length),
      ],
      [{ ...name, textAlign: 'center', x: '0%', y: '23%', w: '100%' }, ...getPodiumElements(podiumUsers)],
      [],
    ];
    // Backgrounds and elements are paired by position alone. Whoever adds, drops or reorders a
    // background must do the same in `elements`.
    const slides = awardBackgrounds(podiumGroups).map((background, index) => ({
      background,
      elements: elements[index],
    }));
    return { name: competition.name, slides };
  }

  async generatePowerPoint(competition: Competition): Promise<void> {
    await this.powerPointService.generatePowerPoint(await this.createBattlePresentation(competition));
  }
}
