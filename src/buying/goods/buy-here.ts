import { h, type PropType } from 'vue'
import { definePage } from '@/platform/page'
import GoodsModal from './goods-modal.vue'
import { goodsState } from './host'
import { goodsParts } from './operations'
import type { GoodsAnswer } from './records'

/** Sells a goods of the mall over a page that isn't its own. */
export default definePage({
  props: { answer: { type: Object as PropType<GoodsAnswer>, required: true } },
  data: () => goodsState('mall'),
  mounted() {
    this.showGoods(this.answer)
    this.showAttrPicker()
  },
  methods: goodsParts,
  render: () => h(GoodsModal),
})
