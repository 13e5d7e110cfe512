import { Component, EventEmitter, input, Output } from '@angular/core';
import { IonHeader, IonTitle, IonToolbar } from '@ionic/angular';
import { flechaAtrasBlanca } from '../../../constants/pictures';
import { IconButtonComponent } from '../icon-button.component';

/**
 * Header of a page. It has a back button if the page listens to `(back)`, and a title with a code next to it.
 * The page can add buttons with `slot="end"`, or a search field instead of a title.
 */
@Component({
  selector: 'app-page-header',
  template: `
    <ion-header class="ion-no-border">
      <ion-toolbar>
        @if (back.observed) {
          @if (backText()) {
            <button type="button" slot="start" class="back" (click)="back.emit()">
              <img [src]="flechaAtrasBlanca" width="22" height="22" alt="" />
              {{ backText() }}
            </button>
          } @else {
            <button
              slot="start"
              aria-label="Volver"
              [icon]="flechaAtrasBlanca"
              (click)="back.emit()"
            ></button>
          }
        }
        @if (title()) {
          <ion-title>
            <div>
              <span>{{ title() }}</span>
              @if (code()) {
                <small>{{ code() }}</small>
              }
              @if (count() !== undefined) {
                <b>{{ count() }}</b>
              }
            </div>
          </ion-title>
        }
        <ng-content />
      </ion-toolbar>
    </ion-header>
  `,
  styles: `
    /* The page lays out the header as if it were its direct child. */
    :host {
      display: contents;
    }

    ion-title {
      font-size: var(--text-title);
      font-weight: 700;
    }

    .back {
      display: flex;
      min-height: var(--field-height);
      padding: 0 12px 0 9px;
      align-items: center;
      border-radius: 20px;
      font-weight: 600;
      gap: 9px;
    }

    /* Long titles are cut, so that the code next to them stays visible. */
    div {
      display: flex;
      align-items: baseline;
      gap: 12px;
    }

    span {
      overflow: hidden;
      text-overflow: ellipsis;
    }

    small {
      font-size: var(--text-large);
      font-weight: 400;
    }

    b {
      min-width: 24px;
      padding: 0 7px;
      border-radius: 12px;
      align-self: center;
      background: var(--red);
      font-size: var(--text);
      line-height: 24px;
      text-align: center;
    }
  `,
  imports: [IconButtonComponent, IonHeader, IonTitle, IonToolbar],
})
export class PageHeaderComponent {
  readonly title = input('');
  readonly code = input('');
  /** Number of open items on the page, shown in red. */
  readonly count = input<number>();
  /** Text next to the back arrow. It can say where the arrow leads. */
  readonly backText = input('');
  /** EventEmitter instead of an `output`, because the template has to know whether the page listens. */
  @Output() readonly back = new EventEmitter<void>();

  protected readonly flechaAtrasBlanca = flechaAtrasBlanca;
}
