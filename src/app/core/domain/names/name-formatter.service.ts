import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { NameDisplayFormat } from '#app/core/net/endpoints/school/org-records';
import { RoleId } from '#app/core/state/codes';

/** Whatever carries a person's name: a user, a score row, an entry of a roster. */
export interface NamedPerson {
  /** Null when the person has left. */
  id?: number | null;
  role?: string | number;
  roleId?: number | string;
  salutation?: string | null;
  first_name?: string | null;
  firstName?: string | null;
  last_name?: string | null;
  lastName?: string | null;
  name?: string | null;
}

interface ChallengePlayer {
  first_name?: string;
  last_name?: string;
  /** A teacher's title, such as "Mrs". Pupils have none. */
  salutation?: string | null;
  vorlname_override?: string;
}

/** The server sends this in place of a hidden pupil's name. */
const hiddenPupil = 'Pupil is Hidden';

/** Writes people's names: pupils with the initials of their last name, teachers in full. */
@Service()
export class NameFormatterService {
  private readonly translate = inject(TranslateService);

  /** "van Dyke" becomes "V D", "Smith-Jones" becomes "S-J". */
  initialiseLastName(last: string | null | undefined): string {
    if (!last) return '';
    const initials = last.split(/[-\s]/).map((piece) => piece.charAt(0).toUpperCase());
    return initials.join(last.includes('-') ? '-' : ' ');
  }

  displayName(person: NamedPerson): string {
    return this.nameOf(person, (last) => this.initialiseLastName(last));
  }

  /** Writes a name with the last name in full. */
  getRealName(person: NamedPerson): string {
    return this.nameOf(person, (last) => last);
  }

  initialiseName(first: string | null | undefined, last: string | null | undefined, fallback: string): string {
    return first ? `${first} ${this.initialiseLastName(last)}` : fallback;
  }

  /** Names somebody whom one may challenge. A pupil's `name` is the first name alone, a teacher's the whole one. */
  getName2({ name, name_last: last }: { name: string; name_last?: string | null }): string {
    return last ? `${name} ${this.initialiseLastName(last)}` : name;
  }

  getOpponentName(
    format: NameDisplayFormat,
    viewerIsChallenger: boolean,
    challenge: { challenger: ChallengePlayer; challengee: ChallengePlayer },
  ): string {
    const opponent = viewerIsChallenger ? challenge.challengee : challenge.challenger;
    if (format !== NameDisplayFormat.Initial) return opponent.vorlname_override ?? this.gone();
    if (opponent.salutation) return `${opponent.salutation} ${opponent.last_name}`;
    return `${opponent.first_name} ${this.initialiseLastName(opponent.last_name)}`;
  }

  private nameOf(person: NamedPerson, formatLast: (last: string) => string): string {
    if (person.id === null) return this.gone();
    const last = person.last_name || person.lastName || '';
    if (Number(person.role) === RoleId.Teacher || Number(person.roleId) === RoleId.Teacher) {
      return `${person.salutation ?? ''} ${last}`.trim();
    }
    if (person.name === hiddenPupil) return this.translate.instant('competition.pupilIsHidden');
    const first = person.first_name || person.firstName || '';
    return first || last ? `${first} ${formatLast(last)}` : this.gone();
  }

  private gone(): string {
    return this.translate.instant('competition.noLongerEnrolled');
  }

  // No screen asks for what follows yet

  /** Shortens a full name to the first name and the last name's initial. A single word stays as it is. */
  formatName(full: string): string {
    const words = full.trim().split(/\s+/);
    return words.length < 2 ? full : `${words[0]} ${this.initialiseLastName(words.at(-1))}`;
  }

  getName(
    vorlname: string | null | undefined,
    first: string | null | undefined,
    last: string | null | undefined,
    format: NameDisplayFormat,
  ): string {
    if (format === NameDisplayFormat.Vorl) return vorlname || this.gone();
    return first && last ? `${first} ${this.initialiseLastName(last)}` : this.gone();
  }

  /** The name as a live game's list of players shows it. Arena and Festival ("a", "f") show it as it comes. */
  getDisplayName(name: string | null | undefined, format: NameDisplayFormat, gameType: string): string {
    if (!name) return this.gone();
    return format === NameDisplayFormat.Vorl || ['a', 'f'].includes(gameType) ? name : this.formatName(name);
  }
}
