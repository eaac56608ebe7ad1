import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { BandMemberStats, BandRecord, BandStats } from '#app/core/domain/band-record';
import { BandService } from '#app/core/domain/band.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { BandApi } from '#app/core/net/endpoints/school/band.api';
import { withTimeout } from '#app/core/platform/with-timeout';
import type { BandType } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';

/** A member as the viewer may see them. */
interface ShownMember extends BandMemberStats {
  own: boolean;
  hidden: boolean;
}

/** An empty stage: an avatar with a background alone. */
const hiddenAvatar = 'avatar_76.png';
/** Milliseconds. If the names of a class take longer to load, the class is shown without them. */
const patienceMs = 4000;

/** Whether the school shows real names, as first names with initials. Otherwise members go by their vorlnames. */
export const showsRealNames = (band: BandStats | null | undefined): boolean =>
  ['initial', 'both'].includes(band?.nameFormat ?? '');

/** Loads the class that the signed-in user belongs to or looks after, and decides what is shown of its members. */
@Service()
export class OwnBandService {
  private readonly api = inject(BandApi);
  private readonly bands = inject(BandService);
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);

  /**
   * A pupil's maths or pastoral class, which is stored until the pupil earns or spends coins or signs out. A pupil
   * without a maths class gets the pastoral one; null if there is neither.
   */
  async ofType(wanted: BandType): Promise<BandStats | null> {
    const { store } = this;
    await this.bands.loadStoreUserBands();
    const isMaths = wanted === 'maths' && !!store.studentMaths;
    const band = isMaths ? store.studentMaths : store.studentPastoral;
    if (!band) return null;
    const kept = isMaths ? 'mathsBandStats' : 'pastoralBandStats';
    const stored = store[kept];
    if (stored && Number(stored.id) === Number(band.id) && this.hasOwnCoins(stored)) return stored;
    const stats = await answerOf(this.bands.getStudentBandStats(band.id));
    // Another pupil may have signed in while this was loading.
    if (band === store.studentMaths || band === store.studentPastoral) store[kept] = stats;
    return stats;
  }

  /** Whether a class shows the signed-in pupil's present coins, as every other page does. */
  private hasOwnCoins({ users }: BandStats): boolean {
    const { user, userStats } = this.store;
    const own = users?.find(({ id }) => Number(id) === Number(user?.id));
    return (
      !own ||
      (['coins', 'total_coins'] as const).every((key) => Number(own[key]) === Number(userStats[key] ?? own[key]))
    );
  }

  /** The class of a learner or, for an adult, the first one in their account. It is always loaded anew. */
  async first(): Promise<BandStats | null> {
    const { store } = this;
    if (store.isStudent) await this.bands.loadStoreUserBands();
    const band = store.isStudent
      ? (store.studentMaths ?? store.studentPastoral)
      : (await this.bands.getBands(!store.bands?.length)).at(0);
    return band && store.org ? answerOf(this.api.studentBandStats(band.id, store.org.id)) : null;
  }

  /** The real names of a class, if its figures lack some of them. Null if they aren't needed or can't be loaded. */
  async namesFor(band: BandStats | null): Promise<BandRecord | null> {
    if (!band || band.nameFormat === 'vorl' || (band.users ?? []).every(({ name }) => name)) return null;
    const names = firstValueFrom(this.api.get(band.id), { defaultValue: null });
    return withTimeout(names, 'names of the class', patienceMs).catch(() => null);
  }

  /**
   * The members as the signed-in user may see them. That user's own entry has the latest avatar and setting for hiding,
   * which the class may not have yet. Where real names aren't shown, whoever has no vorlname is left out.
   */
  membersOf(band: BandStats | null | undefined): ShownMember[] {
    const { store } = this;
    const { user } = store;
    const members = (band?.users ?? []).map((member): ShownMember => {
      const own = !!user && Number(member.id) === Number(user.id);
      const sentHidden = store.isHiddenName(member.name) || store.isHiddenName(member.vorlname);
      if (own ? user.qlvo?.anonymise : sentHidden) {
        const name = this.translate.instant(own ? 'PLAY.pupilIsHiddenMe' : 'PLAY.pupilIsHidden');
        return { ...member, own, hidden: true, name, vorlname: name, image: hiddenAvatar };
      }
      if (!own) return { ...member, own, hidden: false };
      const names = sentHidden && { vorlname: user.vorlname ?? '', name: user.gameName ?? '' };
      return { ...member, ...names, own, hidden: false, image: user.image ?? member.image };
    });
    return showsRealNames(band) ? members : members.filter(({ vorlname }) => vorlname);
  }
}
