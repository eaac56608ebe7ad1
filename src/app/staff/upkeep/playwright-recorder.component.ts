/*
 * Renders a fixed guide to recording browser tests, without calling the service or keeping any
 * state that changes. A constant list holds the sections with their steps, and nested loops in the
 * template turn each step into a sentence, a block for its command and a list of hints. Changes to
 * the steps belong in the list, while the opening sentence and the closing tips are written in the
 * template itself.
 */
import { Component } from '@angular/core';
import { CardComponent } from '#app/kit/cards/card.component';
import { CenterPageComponent } from '#app/kit/frames/center-page.component';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';

/**
 * One numbered item of the guide. Without a command or hints the template leaves out their element
 * altogether, so a step may be a bare sentence. The command stands in a pre element, which keeps
 * line breaks. That is how one step can hold two commands, such as the build and the test run
 * after it.
 */
interface Step {
  text: string;
  command?: string;
  hints?: readonly string[];
}

/**
 * The texts double as keys of the template's loops: titles among the sections, texts among the
 * steps of a section and hints among those of a step. Keep them unique at their level, as Angular
 * warns of duplicate keys. The numbers come from the ol element and start again at 1 in each
 * section, so a step can be put in between without renumbering. The order here is the order on the
 * screen.
 */
const sections: readonly { title: string; intro?: string; steps: readonly Step[] }[] = [
  {
    title: '🛠️ One-Time Setup',
    intro: 'If this is your first time recording tests, run this once:',
    steps: [
      { text: "Open a terminal in this client's folder of the development repository." },
      { text: "Install the project's dependencies (if not already done).", command: 'npm install' },
      { text: 'Install the Playwright browsers.', command: 'npx playwright install chromium' },
    ],
  },
  {
    title: '🎬 Recording a Test',
    steps: [
      { text: 'Start the client with its demo school, and leave it running.', command: 'npm start' },
      {
        text: "Run the test recorder in a second terminal, with your test's own name and starting URL.",
        command: 'npx playwright codegen --output=e2e/my-test.spec.ts http://localhost:4200',
        hints: [
          'Test name: say what is tested, with hyphens, such as pupil-buys-a-hat or teacher-prints-certificates.',
          'Starting URL: the page where the test begins, such as http://localhost:4200/auth.',
        ],
      },
      {
        text: 'The Playwright browser opens and records everything that you do in it.',
        hints: [
          'Clicks, forms and navigation are recorded.',
          'The recorder toolbar shows the actions as they happen.',
          'Take your time: there is no hurry.',
        ],
      },
      {
        text: 'Close the browser when you have finished.',
        hints: [
          "The test is saved by itself to the repository's folder e2e.",
          "In it, import test and expect from './stage' and leave http://localhost:4200 out of the addresses: each run then gets a client and a demo school of its own.",
        ],
      },
    ],
  },
  {
    title: '▶️ Running Your Tests',
    steps: [
      { text: 'Run all tests.', command: 'npm test' },
      {
        text: 'Run one test by its name, on a build of the client.',
        command: 'npx ng build\nnpx playwright test e2e/my-test.spec.ts --reporter=html',
      },
      { text: 'View the test results report.', command: 'npx playwright show-report' },
    ],
  },
];

/** Explains to staff how to record a test in the browser. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector -- the name that the product knows it by
  selector: 'app-playwright-recorder',
  imports: [CardComponent, CenterPageComponent, ScrollAreaDirective],
  template: `
    <qlv-center-page align="left" [pad]="true">
      <qlv-card cardTitle="Record Playwright Tests" [margin]="false">
        <div class="stack">
          <p>Follow these steps to record a new Playwright test. It is saved to the right place by itself.</p>
          @for (section of sections; track section.title) {
            <section class="stack">
              <h3>{{ section.title }}</h3>
              @if (section.intro) {
                <p>{{ section.intro }}</p>
              }
              <ol class="stack">
                @for (step of section.steps; track step.text) {
                  <li>
                    <div class="stack">
                      <span>{{ step.text }}</span>
                      @if (step.command) {
                        <pre class="bg-blue-gray-9" qlvScrollArea>{{ step.command }}</pre>
                      }
                      @if (step.hints) {
                        <ul class="info">
                          @for (hint of step.hints; track hint) {
                            <li>{{ hint }}</li>
                          }
                        </ul>
                      }
                    </div>
                  </li>
                }
              </ol>
            </section>
          }
          <div class="info">
            <strong>Tips for Better Tests:</strong>
            <ul>
              <li>Use descriptive test names that say what is tested.</li>
              <li>Break complex flows into several smaller tests.</li>
              <li>Test one user journey per test file.</li>
              <li>Add assertions for important states, not only clicks.</li>
            </ul>
          </div>
          <p class="done">First recording? Ask a developer to walk you through it.</p>
        </div>
      </qlv-card>
    </qlv-center-page>
  `,
  styleUrl: './playwright-recorder.component.scss',
})
export class PlaywrightRecorderComponent {
  /**
   * Makes the list reachable for the template. It is the same object for every instance, so it
   * must not be changed at run time.
   */
  protected readonly sections = sections;
}
