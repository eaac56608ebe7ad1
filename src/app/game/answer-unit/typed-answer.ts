import { Service, signal } from '@angular/core';
import type { Question } from '#app/game/engine/questions/question';

/** What has been typed to the question on the screen. It outlives the answer unit, which turning a phone draws anew. */
@Service({ autoProvided: false })
export class TypedAnswer {
  readonly answer = signal<string | null>(null);
  private question: Question | null = null;

  startOn(question: Question): void {
    if (question !== this.question) this.answer.set(null);
    this.question = question;
  }
}
