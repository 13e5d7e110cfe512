import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** Card with a message that a colleague has written on the wall of an account. */
@Component({
  selector: 'wall-card',
  template: `
    <dl>
      <dt>{{ 'accountVision360.wall.sender' | translate }}:</dt>
      <dd>
        {{ sender() || '–' }}
        <time>{{ date() }}</time>
      </dd>
      <dt>{{ 'accountVision360.wall.receivers' | translate }}:</dt>
      <dd>{{ receivers() }}</dd>
      <dt>{{ 'accountVision360.wall.issue' | translate }}:</dt>
      <dd>{{ issue() }}</dd>
      <dt>{{ 'accountVision360.wall.description' | translate }}:</dt>
      <dd>{{ description() }}</dd>
    </dl>
  `,
  styleUrl: 'wall-card.component.css',
  imports: [TranslatePipe],
})
export class WallCardComponent {
  readonly date = input('');
  readonly sender = input('');
  readonly issue = input('');
  readonly description = input('');
  readonly receivers = input('');
}
