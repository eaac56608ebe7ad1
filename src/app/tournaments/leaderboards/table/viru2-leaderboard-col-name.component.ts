/*
 * Works out the two lines of text that name a leaderboard row. Other viewers get the three given
 * names as they are, while a pupil looking at a pupil gets a version built from the name's parts
 * and the allowed format. Both ways yield a list whose first entry is the upper line and whose
 * other entries are joined into the lower one. A hidden pupil is recognised by the first entry
 * alone and gets a translated notice instead.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { NameFormatterService } from '#app/core/domain/names/name-formatter.service';
import { NameDisplayFormat } from '#app/core/net/endpoints/school/org-records';
import { AppStore } from '#app/core/state/app.store';

/** The name of a row, in one or two lines. */
@Component({
  selector: 'qlv-viru2-leaderboard-col-name',
  template: `
    <strong>{{ lines()[0] }}</strong>
    <small>{{ lines()[1] }}</small>
  `,
  styles: `
    :host {
      flex: 1;
      min-inline-size: 0;
      padding-inline: var(--space-2);
      line-height: 1.25;
    }
    strong,
    small {
      display: block;
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    small {
      opacity: var(--second-line, 0.8);
    }
    @media (width < 640px) {
      :host {
        font-size: var(--text-sm);
      }
    }
  `,
})
export class Viru2LeaderboardColNameComponent {
  private readonly formatter = inject(NameFormatterService);
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);

  readonly name = input<string>();
  readonly name2 = input<string>();
  readonly name3 = input<string>();
  /** Set when a pupil looks at a pupil's row. Only the parts of the name that `nameFormat` allows are then shown. */
  readonly student = input(false);
  readonly nameFormat = input<NameDisplayFormat>(NameDisplayFormat.Vorl);
  readonly firstName = input<string>();
  readonly lastName = input<string>();
  readonly vorlName = input<string>();
  readonly className = input<string>();

  protected readonly lines = computed(() => {
    const [first, ...details] = this.student() ? this.pupilView() : [this.name(), this.name2(), this.name3()];
    // A hidden row returns a single entry, so the lower line stays empty and the class name isn't
    // shown either.
    if (first === this.store.hiddenName) return [this.translate.instant('competition.pupilIsHidden')];
    if (first === this.store.hiddenMeName) return [this.translate.instant('PLAY.pupilIsHiddenMe')];
    return [first, details.filter(Boolean).join(' · ')];
  });

  private pupilView(): (string | undefined)[] {
    const format = this.nameFormat();
    // An empty name falls back to the general word for a student, so the upper line is never blank
    // for want of a `vorlName`.
    const vorlName = this.vorlName() || this.translate.instant('COMMON.student');
    // A hidden pupil must not get initials here. They would become the first entry under
    // `Initial`, and `lines` would no longer recognise the row as hidden.
    const mayBeNamed = format !== NameDisplayFormat.Vorl && !this.store.isHiddenName(vorlName);
    const initialled = mayBeNamed ? this.formatter.initialiseName(this.firstName(), this.lastName(), '').trim() : '';
    // For Ada Quill, called Zed, in class Owls, `Initial` gives "Ada Q" over "Owls". A format that
    // allows both names gives "Zed" over "Ada Q · Owls". Without initials, either one gives "Zed"
    // over "Owls".
    return format === NameDisplayFormat.Initial
      ? [initialled || vorlName, this.className()]
      : [vorlName, initialled, this.className()];
  }
}
